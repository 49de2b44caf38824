/** The screens of the phone editions. A route is named like the folder of its screen below `views/<edition>/`, unless it says more. */
import type { EditionId } from './editions'

export interface ScreenRoute {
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

/** A child sets up a drill there. */
const drill: ScreenRoute = { screen: 'drillSetup' }

const student: Record<string, ScreenRoute> = {
  myWork: { path: 'myWork/:id?', ...background('bg_winter.jpg') },
  oneLessonOnePractice: background('bg_summer.jpg'),
  abacusApplication: { keepAlive: true, ...background('bg_autumn.jpg') },
  intellectGame: background('bg_spring.png'),
  set: { keepAlive: true, ...background('bg_setting.jpg') },
  personal: background('bg_setting.jpg'),
  ltjj: {},
  plminCalc: drill,
  multiDivisCalc: drill,
  levelSpecial: drill,
  expertSpecial: drill,
  levelIdentify: { ...drill, ...background('jianding_bg.png') },
  levelIdentifySazl: { ...drill, ...background('jianding_bg.png') },
  expertIdentify: { ...drill, ...background('jianding_bg.png') },
  formulasV2: drill,
  plminusV2: drill,
  multidrillV2: drill,
  dividedrillV2: drill,
  leveldrillV2: drill,
  dsjj: drill,
  dbz: drill,
  yxllk: background('bg_yxllk.png'),
  abacus: {},
  sz: background('bg_sz.png'),
  twins: { ...drill, ...background('bg_spring.png') },
  sggr: {},
  bdzyz: {},
  hby: {},
  pastWork: {},
  allResult: { path: 'allResult/:id' },
  drawBead: drill,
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
