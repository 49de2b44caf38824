/**
 * The four editions that can be built from this code, for example with `vite build --mode teacher`. This file contains
 * their settings, and `routes.ts` their routes.
 */
export type EditionId = 'student' | 'teacher' | 'ketang' | 'chuti'

interface EditionSettings {
  /** Shown in the page title, before the version number. */
  name: string
  /** Desktop editions adapt their scale after every resize. Their screens are not in this repository. */
  isDesktop: boolean
  /** Fields of the store that are kept after a restart. Outside the desktop shell, the signed-in user is kept too. */
  persisted: readonly string[]
  /** Field of the sign-in reply that contains the token. Null if the token is in a response header. */
  tokenField: string | null
}

export const editions: Record<EditionId, EditionSettings> = {
  student: {
    name: '学生端',
    isDesktop: false,
    persisted: ['systemLocalStore', 'firstVisibleRules', 'institutions', 'accountList', 'yxllkTime', 'formulaType'],
    tokenField: 'Student-Token',
  },
  teacher: {
    name: '教师端',
    isDesktop: false,
    persisted: ['systemLocalStore', 'firstVisibleRules', 'institutions', 'accountList', 'recordHomeworks', 'speech', 'formulaType'],
    tokenField: 'Teacher-Token',
  },
  ketang: {
    name: '课堂端',
    isDesktop: true,
    persisted: ['systemLocalStore', 'institutions', 'accountList', 'dbzTime', 'dsjjTime'],
    tokenField: 'token',
  },
  chuti: {
    name: '出题端',
    isDesktop: true,
    persisted: ['systemLocalStore', 'institutions', 'accountList'],
    tokenField: null,
  },
}
