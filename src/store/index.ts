/** The only store of all editions: the signed-in user, the settings of this device and the state of the page. */
import type { PasswordFields } from './password'
import type { RememberedAccount } from './rememberedAccounts'
import type { AbacusConfig, SpeechEngine, TaskRow } from '@/config/exercise'
import type { Institution, User, UserInfo } from '@/config/service'
import { defineStore } from 'pinia'
import * as api from '@/api'
import { currentEdition, editionId } from '@/config/buildSettings'
import { getAvatarUrl } from '@/utils/avatarUrl'
import { getNativePhoneApp } from '@/utils/phoneShell'
import { changePassword } from './password'
import { addAccount, removeAccount } from './rememberedAccounts'

const service = { student: api.student, teacher: api.teacher, ketang: api.classroom, chuti: api.testpaper }[editionId]

/** Settings for reading numbers aloud. */
type SpeechSettings = Pick<User, 'read_plus' | 'read_ten'>

/** The functions that `showLoadingOverlay` has returned. The overlay is hidden when all of them were called. */
const hideFunctions = new Set<() => void>()
/** Number of changes to the user's record. A record that was requested before the latest change is outdated. */
let changeCount = 0

function initialState() {
  return {
    /** If false, nothing else from the store is saved on this device. */
    systemLocalStore: true,
    token: '',
    /** Empty while nobody is signed in. */
    userInfo: {} as Partial<UserInfo>,
    /** Speech settings that the user has changed, but that the service hasn't saved yet. */
    unconfirmedSettings: {} as Partial<SpeechSettings>,
    institutions: {} as Partial<Institution>,
    accountList: [] as RememberedAccount[],
    /** True until the privacy policy has opened automatically on the first visit. */
    firstVisibleRules: true,
    /** Whether the formula screens use the new or the old teaching orders. */
    formulaType: 'new' as 'new' | 'old',
    speech: (editionId === 'teacher' ? 'xfyun' : '') as SpeechEngine | '',
    /** Best times of the matching game in ms, by number of digits. 0 if there is no time yet. */
    yxllkTime: { 1: 0, 2: 0, 3: 0, 4: 0 } as Record<'1' | '2' | '3' | '4', number>,
    /** Task records, the newest first. */
    recordHomeworks: [] as TaskRow[],

    /** Platform of the phone app that displays this page. Empty in a browser, and until the phone app is ready. */
    platform: getNativePhoneApp()?.platform ?? '',
    /** Size of one design pixel in CSS pixels. */
    scaleNum: '1',
    /** Number of running tasks that need the loading overlay. The overlay is visible until this is 0. */
    overlayCount: 0,
    /** True while the next screen is loading. The current screen stays usable in the meantime. */
    isScreenLoading: false,
    /** False if the current route has no side menu. */
    rtCtlVisibleAside: true,
    /** False while a drill hides the side menu. */
    visibleAside: true,
    abacusFinger: '1' as AbacusConfig['abacusFinger'],
    abacusStyle: 'blue' as AbacusConfig['abacusStyle'],
    abacusSpeed: 'middle' as AbacusConfig['abacusSpeed'],
    abacusMulti: 'frontMulti' as AbacusConfig['abacusMulti'],

    // Only for the desktop editions.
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
    isLoading: state => state.overlayCount > 0,
    isMenuVisible: state => state.rtCtlVisibleAside && state.visibleAside,
    /** True if no drill or game is running and nothing is loading. */
    isScreenIdle(): boolean {
      return this.isMenuVisible && !this.isLoading && !this.isScreenLoading
    },
    /** The signed-in user, including changes that the service hasn't confirmed yet. */
    user: state => state.userInfo.userInfo && { ...state.userInfo.userInfo, ...state.unconfirmedSettings },
  },
  actions: {
    /** Shows the loading overlay. Returns a function that hides it, unless another task still needs it. */
    showLoadingOverlay(): () => void {
      const hide = () => {
        hideFunctions.delete(hide)
        this.overlayCount = hideFunctions.size
      }
      hideFunctions.add(hide)
      this.overlayCount = hideFunctions.size
      return hide
    },

    /** Signs in and saves the account on this device. */
    async login(account: string, password: string) {
      const reply = await service.login({ account, password })
      // Remove the old user's data now, because the requests for the new user's data may fail.
      this.userInfo = {}
      this.institutions = {}
      if (currentEdition.tokenField)
        this.token = (reply as Record<string, string> | undefined)?.[currentEdition.tokenField] ?? ''
      this.accountList = addAccount(this.accountList, account, password)
      await this.getInstitution()
    },

    async getInstitution() {
      if ('getPersonal' in service)
        this.institutions = await service.getPersonal() ?? {}
    },

    /** Changes the password. As soon as the service has accepted it, it is also saved on this device. */
    async setPwd(change: PasswordFields) {
      const account = this.userInfo.userInfo?.account ?? ''
      await changePassword(service.setPwd, account, change, password => this.accountList = addAccount(this.accountList, account, password))
    },

    async getUserInfo(): Promise<void> {
      const changeCountAtStart = changeCount
      const record = await service.getUserInfo()
      if (!record?.userInfo)
        throw new Error('获取用户数据失败')
      // The user's record was changed in the meantime, so this reply may be outdated. Load it again.
      if (changeCount !== changeCountAtStart)
        return this.getUserInfo()
      if (!currentEdition.isDesktop)
        record.userInfo.avatar = getAvatarUrl(record.userInfo.avatar)
      this.userInfo = record
    },

    /** Saves one field of the user's record at the service, and then in the store. */
    async updateUserInfo<Key extends keyof User>(key: Key, value: User[Key]) {
      await service.updateUserInfo({ [key]: value })
      changeCount++
      if (this.userInfo.userInfo)
        this.userInfo.userInfo[key] = key === 'avatar' && !currentEdition.isDesktop ? getAvatarUrl(value) as typeof value : value
    },

    /**
     * Changes a speech setting immediately and then saves it at the service. If this fails, the old value is restored.
     * Quick changes are sent one after the other, so that the last one is saved.
     */
    async saveSpeechSetting<Key extends keyof SpeechSettings>(key: Key, value: SpeechSettings[Key]) {
      const { unconfirmedSettings: unconfirmed } = this
      const isSending = key in unconfirmed
      unconfirmed[key] = value
      if (isSending)
        return
      let lastSent: SpeechSettings[Key] | undefined
      while (unconfirmed[key] !== lastSent) {
        lastSent = unconfirmed[key]!
        await this.updateUserInfo(key, lastSent).catch(() => {})
      }
      delete unconfirmed[key]
    },

    async logout() {
      await service.logout()
      this.signOut()
    },

    /** Removes the user's data from the store. Saved accounts and the settings of this device stay. */
    signOut() {
      // Clear the token before `userInfo`. Code that reacts to the missing token may still need `userInfo`, to save the
      // user's work.
      this.token = ''
      this.userInfo = {}
      this.unconfirmedSettings = {}
      // Hide the loading overlay, because the promises of this user's requests will never settle.
      hideFunctions.forEach(hide => hide())
    },

    delAccount(account: string) {
      this.accountList = removeAccount(this.accountList, account)
    },

    appendRecordHomeworks(records: TaskRow[]) {
      this.recordHomeworks = [...records, ...this.recordHomeworks].slice(0, 100)
    },

    delOneRecordHomework(index: number) {
      this.recordHomeworks = this.recordHomeworks.filter((_, recordIndex) => recordIndex !== index)
    },

    /** Loads the list of background music and pictures for the classroom edition. */
    async getLists() {
      try {
        this.backLists = (await api.classroom.getLists()).lists
      }
      catch {
        this.backLists = []
        throw new Error('获取背景(音乐和图)失败')
      }
    },
  },
})
