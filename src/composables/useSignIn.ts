import { reactive, ref } from 'vue'
import { useRouter } from 'vue-router'
import { student } from '@/api'
import { useStore } from '@/store'
import { toast } from '@/utils/notice'
import { useGuard } from './useGuard'
import { useLifetime } from './useLifetime'
import { useVersionCheck } from './useVersionCheck'

/** The sign-in of both phone editions: the form, the policy that must be agreed to, and the road in. */
export function useSignIn() {
  const store = useStore()
  const router = useRouter()
  const life = useLifetime()
  const guard = useGuard()
  const { checkVersion } = useVersionCheck({ stays: true })

  const form = reactive({ account: '', password: '' })
  const isAgreePolicy = ref(false)
  const visibleRulesDialog = ref(false)
  const stuPrivacy = ref('')

  const checkPrivacy = async () => stuPrivacy.value = (await life.of(student.getPrivacy())).value

  /** At the first visit the policy opens by itself, unless somebody types already: then it waits for the next one. */
  function welcome() {
    if (!store.firstVisibleRules || form.account || form.password || document.activeElement?.matches('input'))
      return
    visibleRulesDialog.value = true
    store.firstVisibleRules = false
  }
  void checkPrivacy().then(welcome, () => {}).then(checkVersion)

  async function readPolicy() {
    visibleRulesDialog.value = !!stuPrivacy.value || await guard(checkPrivacy)
  }

  async function submit() {
    form.account = form.account.trim()
    form.password = form.password.trim()
    const missing = !form.account ? '请输入账号' : !form.password ? '请输入密码' : !isAgreePolicy.value ? '请先阅读并同意协议' : ''
    if (missing)
      return toast('warning', missing)
    await guard(async () => {
      await store.login(form.account, form.password)
      await store.getUserInfo()
      // The back key would only lead here again, and from here on. Nobody else signs in while the first screen comes.
      await router.replace('/')
    })
  }

  return { form, isAgreePolicy, visibleRulesDialog, stuPrivacy, readPolicy, submit }
}
