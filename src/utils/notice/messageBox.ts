/** The UI library's dialog in desktop style, with its styles. It is loaded when the first such dialog is shown. */
import { useGlobalConfig } from 'element-plus/es/components/config-provider/index'
import chinese from 'element-plus/es/locale/lang/zh-cn'
import 'element-plus/es/components/message-box/style/css'

export { ElMessageBox } from 'element-plus/es/components/message-box/index'

// Screen readers then read the name of the close button in Chinese.
useGlobalConfig().value = { locale: chinese }
