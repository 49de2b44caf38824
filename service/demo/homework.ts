/** Past, current and future homework for each class of the demonstration. */
import type { TaskRow } from '@/config/exercise'
import { createAddSubtractTask, createBasicDrillTask, createCountingDrillTask, createDivisionTask, createMultiplicationTask, createOralTask, createRepeatedAdditionTask } from './drills'

export interface PlannedHomework {
  title: string
  /** First and last day of the homework. Both are included. 0 is today, and negative numbers are days in the past. */
  firstDay: number
  lastDay: number
  tasks: TaskRow[]
  /** Share of the tasks that most students have already submitted: 0 is none, 1 is all. */
  finishedShare: number
}

/** Titles and tasks of the homework for past weeks. Each week uses the next row. After the last row comes the first. */
const weeklyHomework: [title: string, createTasks: () => TaskRow[]][] = [
  ['一位数加减', () => [createAddSubtractTask('看心算', [5]), createAddSubtractTask('闪电算', [4])]],
  ['听数与写数', () => [createBasicDrillTask('tingshuxieshu'), createBasicDrillTask('timer')]],
  ['两位数加减', () => [createAddSubtractTask('看心算', [2, 3]), createAddSubtractTask('听心算', [3, 1])]],
  ['打百子和定数', () => [createCountingDrillTask(30), createRepeatedAdditionTask(25, 8)]],
  ['九九口诀', () => [createMultiplicationTask('九九口诀'), createOralTask('把九九乘法口诀背给家长听，再请家长任意抽问十句。')]],
]
const pastWeekCount = 9

export function planClassHomework(): PlannedHomework[] {
  return [
    ...Array.from({ length: pastWeekCount }, (_, weekIndex) => {
      const [title, createTasks] = weeklyHomework[weekIndex % weeklyHomework.length]!
      const daysAgo = 7 * (pastWeekCount - weekIndex)
      return { title: `第${weekIndex + 1}周 ${title}`, firstDay: -daysAgo - 1, lastDay: -daysAgo + 5, tasks: createTasks(), finishedShare: 1 }
    }),
    { title: '口算热身', firstDay: -4, lastDay: 30, tasks: [createAddSubtractTask('看心算', [6]), createBasicDrillTask('kanzhuxieshu')], finishedShare: 1 },
    {
      title: '综合练习',
      firstDay: -2,
      lastDay: 60,
      tasks: [
        createAddSubtractTask('看心算', [3, 2]),
        createAddSubtractTask('听心算', [5]),
        createAddSubtractTask('闪电算', [4]),
        createBasicDrillTask('tingshubozhu'),
        createCountingDrillTask(20),
        createRepeatedAdditionTask(7, 10),
        createOralTask('大声朗读：一上一，二上二，三下五去二，四去六进一，五上五。读三遍，再边拨珠边读。'),
      ],
      finishedShare: 0.3,
    },
    { title: '乘除法入门', firstDay: -1, lastDay: 60, tasks: [createMultiplicationTask('九九口诀'), createMultiplicationTask('1位数乘'), createDivisionTask()], finishedShare: 0 },
    { title: '珠算看算', firstDay: 0, lastDay: 60, tasks: [createAddSubtractTask('看珠算', [5]), createAddSubtractTask('看珠算', [2, 2])], finishedShare: 0 },
    { title: '下周预习', firstDay: 3, lastDay: 10, tasks: [createAddSubtractTask('看心算', [0, 5])], finishedShare: 0 },
  ]
}
