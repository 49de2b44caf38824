/** The signed-in user and the preferences of this device: one store for every edition. */
import type { RememberedAccount } from './accounts'
import type { PasswordFields } from './password'
import type { AbacusConfig, SpeechEngine, TaskRow } from '@/config/exercise'
import type { Institution, User, UserInfo } from '@/config/service'
import { defineStore } from 'pinia'
import * as api from '@/api'
import { edition, editionId } from '@/config/build'
import { headPicture } from '@/utils/headPicture'
import { phoneShell } from '@/utils/phoneShell'
import { forget, remember } from './accounts'
import { changePassword } from './password'

const service = { student: api.student, teacher: api.teacher, ketang: api.classroom, chuti: api.testpaper }[editionId]

/** How the user hears numbers read aloud. */
type Reading = Pick<User, 'read_plus' | 'read_ten'>

/** What uncovers the screen again, for each that has covered it. */
const covering = new Set<() => void>()
/** Counts what was saved of the user's record. One that was asked for before may lack it. */
let saved = 0

function initialState() {
  return {
    /** False keeps nothing on this device. */
    systemLocalStore: true,
    token: '',
    /** Empty while nobody is signed in. */
    userInfo: {} as Partial<UserInfo>,
    /** Chosen by the user, and not yet answered by the service. */
    readings: {} as Partial<Reading>,
    institutions: {} as Partial<Institution>,
    accountList: [] as RememberedAccount[],
    /** The privacy policy opens by itself at the first visit. */
    firstVisibleRules: true,
    /** Which formula teaching orders the formula screens use. */
    formulaType: 'new' as 'new' | 'old',
    speech: (editionId === 'teacher' ? 'xfyun' : '') as SpeechEngine | '',
    /** Best times of the matching game in milliseconds, by number of digits; 0 for none yet. */
    yxllkTime: { 1: 0, 2: 0, 3: 0, 4: 0 } as Record<'1' | '2' | '3' | '4', number>,
    /** Task records, the newest first. */
    recordHomeworks: [] as TaskRow[],

    platform: phoneShell()?.platform ?? '',
    /** The factor that turns design pixels into page pixels. */
    scaleNum: '1',
    /** How many have covered the screen and not yet uncovered it. */
    covers: 0,
    /** The next screen is being fetched. The present one stays, and whoever can't wait goes elsewhere. */
    opens: false,
    /** The side menu shows while the route and the practice engine both allow it. */
    rtCtlVisibleAside: true,
    visibleAside: true,
    abacusFinger: '1' as AbacusConfig['abacusFinger'],
    abacusStyle: 'blue' as AbacusConfig['abacusStyle'],
    abacusSpeed: 'middle' as AbacusConfig['abacusSpeed'],
    abacusMulti: 'frontMulti' as AbacusConfig['abacusMulti'],

    // Of the desktop editions' screens.
    firstVisiblePer: false,
    isMainZoom: false,
    backLists: [] as unknown[],
    dbzTime: 0,
    dsjjTime: 0,
  }
}

export const useStore = defineStore('app', {
  state: initialState,
  getters: {
    isLoading: state => state.covers > 0,
    hasMenu: state => state.rtCtlVisibleAside && state.visibleAside,
    /** Nobody drills, plays, waits or is about to go elsewhere. */
    isAtRest(): boolean {
      return this.hasMenu && !this.isLoading && !this.opens
    },
    /** The user as the program treats them. */
    user: state => state.userInfo.userInfo && { ...state.userInfo.userInfo, ...state.readings },
  },
  actions: {
    /** Covers the whole screen until the function that it gives is called. */
    cover() {
      const uncover = () => {
        covering.delete(uncover)
        this.covers = covering.size
      }
      covering.add(uncover)
      this.covers = covering.size
      return uncover
    },

    /** Signs in and remembers the account on this device. */
    async login(account: string, password: string) {
      const reply = await service.login({ account, password })
      // Whatever becomes of the next requests, nothing of an earlier user stands beside the new token.
      this.userInfo = {}
      this.institutions = {}
      if (edition.tokenField)
        this.token = (reply as Record<string, string> | undefined)?.[edition.tokenField] ?? ''
      this.accountList = remember(this.accountList, account, password)
      await this.getInstitution()
    },

    async getInstitution() {
      if ('getPersonal' in service)
        this.institutions = await service.getPersonal() ?? {}
    },

    /** Also when the reply gets lost the device remembers the password that holds. */
    async setPwd(change: PasswordFields) {
      const account = this.userInfo.userInfo?.account ?? ''
      await changePassword(service.setPwd, account, change, password => this.accountList = remember(this.accountList, account, password))
    },

    async getUserInfo(): Promise<void> {
      const before = saved
      const record = await service.getUserInfo()
      if (!record?.userInfo)
        throw new Error('获取用户数据失败')
      if (saved !== before)
        return this.getUserInfo()
      if (!edition.desktop)
        record.userInfo.avatar = headPicture(record.userInfo.avatar)
      this.userInfo = record
    },

    /** Changes one field of the user's record, at the service first. */
    async updateUserInfo<Key extends keyof User>(key: Key, value: User[Key]) {
      await service.updateUserInfo({ [key]: value })
      saved++
      if (this.userInfo.userInfo)
        this.userInfo.userInfo[key] = key === 'avatar' && !edition.desktop ? headPicture(value) as typeof value : value
    },

    /**
     * Counts at once, and goes back if the service refuses it. Of several quick choices the service takes one after
     * the other, so that the last one stays.
     */
    async chooseReading<Key extends keyof Reading>(key: Key, value: Reading[Key]) {
      const { readings } = this
      const sending = key in readings
      readings[key] = value
      if (sending)
        return
      let sent: Reading[Key] | undefined
      while (readings[key] !== sent) {
        sent = readings[key]!
        await this.updateUserInfo(key, sent).catch(() => {})
      }
      delete readings[key]
    },

    async logout() {
      await service.logout()
      this.signOut()
    },

    /** Forgets who is signed in; accounts and preferences stay. */
    signOut() {
      // Whoever keeps something for this user still reads who it was.
      this.token = ''
      this.userInfo = {}
      this.readings = {}
      // What they were waiting for never comes.
      covering.forEach(uncover => uncover())
    },

    delAccount(account: string) {
      this.accountList = forget(this.accountList, account)
    },

    appendRecordHomeworks(records: TaskRow[]) {
      this.recordHomeworks = [...records, ...this.recordHomeworks].slice(0, 100)
    },

    delOneRecordHomework(at: number) {
      this.recordHomeworks = this.recordHomeworks.filter((_, position) => position !== at)
    },

    /** The classroom edition's background music and pictures. */
    async getLists() {
      this.backLists = []
      try {
        this.backLists = (await api.classroom.getLists()).lists
      }
      catch {
        throw new Error('获取背景(音乐和图)失败')
      }
    },
  },
})
