/** The UI library's dialog in desktop style, with its styles. It is loaded when the first such dialog is shown. */
import 'element-plus/es/components/message-box/style/css'

export { ElMessageBox } from 'element-plus/es/components/message-box/index'
