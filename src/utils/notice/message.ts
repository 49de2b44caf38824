/** The UI library's toast with its styles. It is loaded after the first screen is displayed. */
import 'element-plus/es/components/message/style/css'
import '@/style/newNumber.css'

export { ElMessage } from 'element-plus/es/components/message/index'
