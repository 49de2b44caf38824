/** Plans the past, current and future homework of a demonstration class. */
import type { TaskRow } from '@/config/exercise'
import { divide, fixed, hundred, multiply, oral, plusMinus, skill } from './drills'

interface PlannedHomework {
  title: string
  /** First and last day of the homework, as a number of days from today. Both days are included. */
  from: number
  to: number
  tasks: TaskRow[]
  /** Share of the tasks that most students have finished, from 0 to 1. */
  finished: number
}

/** Titles and tasks for the homework of the past weeks. If there are more weeks than rows, the rows are used again. */
const weeklyHomework: [title: string, createTasks: () => TaskRow[]][] = [
  ['一位数加减', () => [plusMinus('看心算', [5]), plusMinus('闪电算', [4])]],
  ['听数与写数', () => [skill('tingshuxieshu'), skill('timer')]],
  ['两位数加减', () => [plusMinus('看心算', [2, 3]), plusMinus('听心算', [3, 1])]],
  ['打百子和定数', () => [hundred(30), fixed(25, 8)]],
  ['九九口诀', () => [multiply('九九口诀'), oral('把九九乘法口诀背给家长听，再请家长任意抽问十句。')]],
]
const pastWeekCount = 9

export function classPlan(): PlannedHomework[] {
  return [
    ...Array.from({ length: pastWeekCount }, (_, weekIndex) => {
      const [title, createTasks] = weeklyHomework[weekIndex % weeklyHomework.length]!
      const daysAgo = 7 * (pastWeekCount - weekIndex)
      return { title: `第${weekIndex + 1}周 ${title}`, from: -daysAgo - 1, to: -daysAgo + 5, tasks: createTasks(), finished: 1 }
    }),
    { title: '口算热身', from: -4, to: 30, tasks: [plusMinus('看心算', [6]), skill('kanzhuxieshu')], finished: 1 },
    {
      title: '综合练习',
      from: -2,
      to: 60,
      tasks: [
        plusMinus('看心算', [3, 2]),
        plusMinus('听心算', [5]),
        plusMinus('闪电算', [4]),
        skill('tingshubozhu'),
        hundred(20),
        fixed(7, 10),
        oral('大声朗读：一上一，二上二，三下五去二，四去六进一，五上五。读三遍，再边拨珠边读。'),
      ],
      finished: 0.3,
    },
    { title: '乘除法入门', from: -1, to: 60, tasks: [multiply('九九口诀'), multiply('1位数乘'), divide()], finished: 0 },
    { title: '珠算看算', from: 0, to: 60, tasks: [plusMinus('看珠算', [5]), plusMinus('看珠算', [2, 2])], finished: 0 },
    { title: '下周预习', from: 3, to: 10, tasks: [plusMinus('看心算', [0, 5])], finished: 0 },
  ]
}
