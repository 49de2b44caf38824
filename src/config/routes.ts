/** The screens of the phone editions. A route is named like the folder of its screen below `views/<edition>/`, unless it says more. */
import type { Application } from './drills'
import type { EditionId } from './editions'
import { applications } from './drills'

interface ScreenRoute {
  /** Below the edition's frame; the name of the route unless it says more. */
  path?: string
  /** The folder of its screen, where several routes share one. */
  screen?: string
  /** Stays alive with its state while consecutive routes carry this. */
  keepAlive?: true
  /** The picture behind the student frame's content. */
  bgUrl?: string
  /** Leaving asks first. */
  beforeRedirectConfirm?: true
  /** Hides the frame's side menu. */
  invisibleAside?: true
}

const background = (file: string): ScreenRoute => ({ bgUrl: `./pixi/student/${file}` })

const applicationScreens = Object.fromEntries(Object.entries<Application>(applications).map(([name, { form, background: file }]): [string, ScreenRoute] =>
  [name, { ...form && { screen: 'drillSetup' }, ...file && background(file) }]))

const student: Record<string, ScreenRoute> = {
  myWork: { path: 'myWork/:id?', ...background('bg_winter.jpg') },
  oneLessonOnePractice: background('bg_summer.jpg'),
  abacusApplication: { keepAlive: true, ...background('bg_autumn.jpg') },
  intellectGame: background('bg_spring.png'),
  set: { keepAlive: true, ...background('bg_setting.jpg') },
  personal: background('bg_setting.jpg'),
  ...applicationScreens,
  sggr: {},
  bdzyz: {},
  hby: {},
  pastWork: {},
  allResult: { path: 'allResult/:id' },
}

const teacher: Record<string, ScreenRoute> = {
  home: {},
  publishWork: { beforeRedirectConfirm: true },
  chakanxuesheng: {},
  chakanzuoye: {},
  banjiguanli: {},
  rewardManage: {},
  set: {},
}

/** The screens inside each edition's frame. The desktop editions bring their own. */
export const frameRoutes: Record<EditionId, Record<string, ScreenRoute>> = { student, teacher, ketang: {}, chuti: {} }

/** Where "/" leads. */
export const homeRoute: Record<EditionId, string> = { student: 'myWork', teacher: 'home', ketang: '', chuti: '' }
