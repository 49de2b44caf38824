/** Routes of the phone editions. By default, a route has the name of its screen's folder in `views/<edition>/`. */
import type { AbacusApplication } from './drills'
import type { EditionId } from './editions'
import { abacusApplications } from './drills'

interface ScreenRoute {
  /** Path after "/student/" or "/teacher/". By default, the name of the route. */
  path?: string
  /** Folder of the screen, if several routes share the same screen. */
  screen?: string
  /** Keeps the screen and its state in memory until the user opens a route without this flag. */
  keepAlive?: true
  /** Background picture behind the screen and the side menu. Only for the student edition. */
  bgUrl?: string
  /** Asks for confirmation before a signed-in user leaves the screen, even if nothing was entered. */
  beforeRedirectConfirm?: true
  /** Hides the side menu. */
  invisibleAside?: true
}

const withBackground = (fileName: string): ScreenRoute => ({ bgUrl: `./pixi/student/${fileName}` })

const applicationRoutes = Object.fromEntries(Object.entries<AbacusApplication>(abacusApplications).map(([name, { form, background }]): [string, ScreenRoute] =>
  [name, { ...form && { screen: 'drillSetup' }, ...background && withBackground(background) }]))

const student: Record<string, ScreenRoute> = {
  myWork: { path: 'myWork/:id?', ...withBackground('bg_winter.jpg') },
  oneLessonOnePractice: withBackground('bg_summer.jpg'),
  abacusApplication: { keepAlive: true, ...withBackground('bg_autumn.jpg') },
  intellectGame: withBackground('bg_spring.png'),
  set: { keepAlive: true, ...withBackground('bg_setting.jpg') },
  personal: withBackground('bg_setting.jpg'),
  ...applicationRoutes,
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

/** Routes of the screens beside the side menu. The routes of the desktop editions are not in this repository. */
export const frameRoutes: Record<EditionId, Record<string, ScreenRoute>> = { student, teacher, ketang: {}, chuti: {} }

/** Name of the route that opens for the address "/". */
export const homeRouteNames: Record<EditionId, string> = { student: 'myWork', teacher: 'home', ketang: '', chuti: '' }
