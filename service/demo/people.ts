/** Names of the teachers, classes and students in the demonstration. */
export const teacherNames = ['周敏', '陈立']

/**
 * `teacherIndex` is a position in `teacherNames`, so its type must grow together with that list.
 */
export interface DemoClass { name: string, teacherIndex: 0 | 1, students: [name: string, avatarNumber: number][] }

/**
 * Avatar numbers can repeat within a class, as 2 does for the first and last student of the first
 * class, so they can't identify a student.
 */
export const demoClasses: DemoClass[] = [
  {
    name: '启蒙一班',
    teacherIndex: 0,
    students: [['林小满', 2], ['王子轩', 1], ['李思涵', 3], ['张宇航', 5], ['刘雨桐', 6], ['陈一诺', 10], ['杨浩然', 9], ['赵欣怡', 7], ['黄梓睿', 4], ['吴可馨', 11], ['徐嘉乐', 8], ['孙语晨', 2]],
  },
  {
    name: '提高二班',
    teacherIndex: 0,
    students: [['马俊熙', 12], ['朱婉清', 3], ['胡天佑', 1], ['郭芷若', 6], ['何明哲', 5], ['高静怡', 7], ['罗子墨', 8], ['郑安琪', 10], ['梁书豪', 9]],
  },
  {
    name: '竞赛班',
    teacherIndex: 1,
    students: [['谢雨泽', 4], ['宋佳宁', 11], ['唐文博', 1], ['许若溪', 2], ['韩承宇', 12], ['冯诗雅', 3], ['邓凯文', 5], ['曹心悦', 6], ['彭睿哲', 9]],
  },
]
