/**
 * The UI library's dialog in phone style, with its styles. It is loaded only when it is needed. The library's icon font
 * isn't loaded, because this dialog has no icons.
 */
import 'vant/es/style/base.css'
import 'vant/es/overlay/index.css'
import 'vant/es/popup/index.css'
import 'vant/es/button/index.css'
import 'vant/es/action-bar-button/index.css'
import 'vant/es/dialog/index.css'

export { closeDialog, showConfirmDialog } from 'vant/es/dialog'
