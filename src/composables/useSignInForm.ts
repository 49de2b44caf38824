import { reactive, ref, watch } from 'vue'
import { useRouter } from 'vue-router'
import { student } from '@/api'
import { useStore } from '@/store'
import { toast } from '@/utils/notice'
import { useAutoReload } from './useAutoReload'
import { useGuard } from './useGuard'
import { useLifetime } from './useLifetime'
import { useVersionCheck } from './useVersionCheck'

/** State and actions of the sign-in form, including the privacy policy that the user must accept. */
export function useSignInForm() {
  const store = useStore()
  const router = useRouter()
  const life = useLifetime()
  const guard = useGuard()
  const { checkVersion } = useVersionCheck({ isNoticePermanent: true })

  const form = reactive({ account: '', password: '' })
  const isAgreePolicy = ref(false)
  const visibleRulesDialog = ref(false)
  const stuPrivacy = ref('')

  const loadPolicy = async () => stuPrivacy.value = (await life.unlessEnded(student.getPrivacy())).value

  /** Opens the policy on the first visit. If the user is already typing, it opens on the next visit instead. */
  function openPolicyOnFirstVisit() {
    if (!store.firstVisibleRules || form.account || form.password || document.activeElement?.matches('input'))
      return
    visibleRulesDialog.value = true
  }
  // Once the policy has been open, it no longer opens by itself. The user may have opened and closed it while the first
  // request was still running.
  watch(visibleRulesDialog, () => store.firstVisibleRules = false)
  // Retries, because a phone app may be started for the first time without a network connection.
  const { startLoading: showPolicy } = useAutoReload(() => loadPolicy().then(openPolicyOnFirstVisit).then(() => true, () => false))
  void showPolicy().then(checkVersion)

  async function openPolicy() {
    visibleRulesDialog.value = !!stuPrivacy.value || await guard(loadPolicy)
  }

  async function submit() {
    form.account = form.account.trim()
    form.password = form.password.trim()
    const missingInput = !form.account ? '请输入账号' : !form.password ? '请输入密码' : !isAgreePolicy.value ? '请先阅读并同意协议' : ''
    if (missingInput)
      return toast('warning', missingInput)
    await guard(async () => {
      await store.login(form.account, form.password)
      await store.getUserInfo()
      // `replace` keeps the back button from returning to this screen. `await` keeps the form blocked until the next
      // screen is open.
      await router.replace('/')
    })
  }

  return { form, isAgreePolicy, visibleRulesDialog, stuPrivacy, openPolicy, submit }
}
