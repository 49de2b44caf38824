/**
 * One code base, four editions. Which one a build is stands in its edition setting; whatever differs
 * between them beyond their routes stands here.
 */
export type EditionId = 'student' | 'teacher' | 'ketang' | 'chuti'

interface Edition {
  /** In the page's title, before the version. */
  name: string
  /** The desktop editions scale at every resize and have screens of their own, outside this repository. */
  desktop: boolean
  /** The store's fields that survive a restart, besides the signed-in user. */
  persisted: readonly string[]
  /** Where the reply to a sign-in carries the token; null where it comes in a header. */
  tokenField: string | null
}

export const editions: Record<EditionId, Edition> = {
  student: {
    name: '学生端',
    desktop: false,
    persisted: ['systemLocalStore', 'firstVisibleRules', 'institutions', 'accountList', 'yxllkTime', 'formulaType'],
    tokenField: 'Student-Token',
  },
  teacher: {
    name: '教师端',
    desktop: false,
    persisted: ['systemLocalStore', 'firstVisibleRules', 'institutions', 'accountList', 'recordHomeworks', 'speech', 'formulaType'],
    tokenField: 'Teacher-Token',
  },
  ketang: {
    name: '课堂端',
    desktop: true,
    persisted: ['systemLocalStore', 'institutions', 'accountList', 'dbzTime', 'dsjjTime'],
    tokenField: 'token',
  },
  chuti: {
    name: '出题端',
    desktop: true,
    persisted: ['systemLocalStore', 'institutions', 'accountList'],
    tokenField: null,
  },
}
