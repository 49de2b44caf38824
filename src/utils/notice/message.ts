/** Loaded once the first screen stands, with its styles. */
import 'element-plus/es/components/message/style/css'
import '@/style/comes.css'

export { ElMessage } from 'element-plus/es/components/message/index'
