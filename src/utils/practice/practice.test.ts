/*
 * Takes finished drills through the steps that follow the last answer: counting for the service,
 * the summary for display, the stars, and the repetition of wrong questions with the merge of the
 * new answers. Small helpers build the drills as plain objects, in which `userAnswers` and
 * `userAnswers1` hold the child's answers to the two streams of questions. Counting compares texts
 * while the summary also accepts 05 for 5, so the same answers are checked with both. The last
 * test plays random drills and compares each merge with a separate record of the latest answers.
 */
import type { CalcCfg, CalcOptionsRow, ExerciseQa, QaInfo } from '@/config/exercise'
import { expect, it } from 'vitest'
import { createSeededRandom, pickRandom, randomInt, setRandomSource } from '../random'
import { countAnswers } from './judge'
import { getQuestionStreams } from './questionStreams'
import { calculateStars } from './stageStars'
import { getPercentage, summarizeResults } from './summary'
import { copyWithoutUserAnswers, mergeAnswersOfRepeatedDrills, selectWrongQuestions } from './wrongQuestions'

const drillConfig: CalcCfg = { exerciseMode: 'settopic', calcType: 'watchbeadcal', gameType: 'practice', numberOfQuestion: 3, options: { columnRow: 'row' } }

/** Creates a drill with the questions 1+0, 1+1, and so on. An undefined answer means that the child didn't answer. */
function createDrill(answers: string[], userAnswers: (string | undefined)[], qaChanges: Partial<ExerciseQa> = {}, configChanges: object = {}): CalcOptionsRow {
  // The expected answers come from the caller and needn't solve these questions, because checking
  // only compares the typed answer with the expected one.
  const questions = answers.map((_, index) => ['1', `${index}`])
  return { title: '练习', data: { ...drillConfig, ...configChanges } as CalcCfg, qa: { questions, answers, userAnswers: userAnswers as string[], questions1: [], answers1: [], userAnswers1: [], ...qaChanges } }
}

const flashConfig = { calcType: 'lightningcal', options: { twins: true } }
/**
 * `apiName` decides here: together with `qaInfo`, it makes `getQuestionStreams` build the short
 * forms and put them before the full questions.
 */
const twoFormsConfig = { calcType: 'listenheartcal', params: { calsName: '扩位提速', apiName: 'increaseSpeedApi', apiParams: {} } }
/**
 * Without a question or an answer in `contrast`, the full question also serves as the short form.
 */
const createInfo = (question?: string[], answer?: string) => ({ type: 'plminus', contrast: { question, answer } }) as QaInfo

/** Creates a drill that asks 5+7 before 15+17. The second question, 1+0, has no short form and is asked twice. */
function createTwoFormsDrill(userAnswers: string[], userAnswers1: string[]) {
  // `userAnswers` belongs to the full questions (32 and 1), `userAnswers1` to the short forms (12
  // and 1), although the short form is asked first.
  return createDrill(['32', '1'], userAnswers, { userAnswers1, questions: [['15', '17'], ['1', '0']], qaInfo: [createInfo(['5', '7'], '12'), createInfo()] }, twoFormsConfig)
}

// The two results differ for 05, which the count rejects and the summary accepts. A missing answer
// counts as incorrect but is shown as unsolved, whereas an empty text is an error. Where several
// answers are joined by --, the last one decides: 12--15 is right for 15, and 15--12 is wrong.
it.each([
  ['1234', '1,234', true, 'correct'],
  ['5', '05', false, 'correct'],
  ['5', '5.0', false, 'error'],
  ['5', undefined, false, 'unsolved'],
  ['5', '', false, 'error'],
  ['9', 't_4__t_9', true, 'correct'],
  ['9', 't_4__f_8', false, 'error'],
  ['15', '12--15', true, 'correct'],
  ['15', '15--12', false, 'error'],
  ['1,234', '1233--1234', true, 'correct'],
  ['12余3', '12余3', true, 'correct'],
])('if %s is expected, checks the answer %s', (expectedAnswer, typedAnswer, countsAsRight, status) => {
  const drill = createDrill([expectedAnswer], [typedAnswer])
  expect(countAnswers(drill, 7)).toMatchObject({ duration: 7, correct_count: countsAsRight ? 1 : 0, incorrect_count: countsAsRight ? 0 : 1 })
  expect(summarizeResults([drill]).data[0]!.data[0]!.status).toBe(status)
})

// Each drill has four expected answers and one mistake, so three are right. The flash drill
// alternates between its streams, the twins drill shows one stream after the other, and the drill
// with two forms shows each short form before its full question.
it('counts both questions of a pair, and shows them in the order in which they were asked', () => {
  const secondStream = { questions1: [['2', '0'], ['2', '1']], answers1: ['2', '3'], userAnswers1: ['2', '9'] }
  const flashDrill = createDrill(['1', '2'], ['1', '2'], secondStream, flashConfig)
  const twinsDrill = createDrill(['1', '2'], ['1', '2'], secondStream, { calcType: 'twins' })
  const twoFormsDrill = createTwoFormsDrill(['32', '7'], ['12', '1'])
  const getTexts = (drill: CalcOptionsRow) => summarizeResults([drill]).data[0]!.data.map(({ text, status }) => `${text}${status === 'correct' ? '✓' : '✗'}`)

  expect([flashDrill, twinsDrill, twoFormsDrill].map(drill => countAnswers(drill, 0).correct_count)).toEqual([3, 3, 3])
  expect(countAnswers(flashDrill, 0).student_homework_content).toEqual({ userAnswers: ['1', '2'], userAnswers1: ['2', '9'] })
  expect(getTexts(flashDrill)).toEqual(['1+0=✓', '2+0=✓', '1+1=✓', '2+1=✗'])
  expect(getTexts(twinsDrill)).toEqual(['1+0=✓', '1+1=✓', '2+0=✓', '2+1=✗'])
  expect(getTexts(twoFormsDrill)).toEqual(['5+7=✓', '15+17=✓', '1+0=✓', '1+0=✗'])
})

// The details of the second stream come from `qaInfo1`, which isn't set here. If it took those of
// the first stream, 2+3 would be displayed as a second gap in 12×3=36.
it('shows the second question of a pair as a normal equation if only the first is a fill-in question', () => {
  const fillInInfo = { type: 'multi', symbol: 'x', isFill: true, fillCol: { o: '12', t: '3', tt: '36', key: 't' } } as QaInfo
  const drill = createDrill(['36'], [], { qaInfo: [fillInInfo], questions1: [['2', '3']], answers1: ['5'] })
  expect(summarizeResults([drill]).data[0]!.data.map(({ text }) => text)).toEqual(['12×( )=36', '2+3='])
})

it('calculates the statistics of several drills', () => {
  const drills = [createDrill(['1', '2', '3'], ['1', '9']), createDrill(['4'], ['4'])]
  // The third question has no answer. The summary leaves it out of `incorrectCount` but keeps it
  // in the total, so the rates are 2/4 and 1/4 and don't add up to 100%.
  expect(summarizeResults(drills)).toMatchObject({ correctCount: 2, incorrectCount: 1, totalCount: 4, correctRate: '50%', incorrectRate: '25%', data: [{ title: '练习', correctRate: '33%' }, { correctRate: '100%' }] })
  expect(summarizeResults([])).toMatchObject({ totalCount: 0, correctRate: 'NaN%', data: [] })
  // Percentages are rounded to whole numbers with halves going up: 99.5 gives 100 and 0.5 gives 1,
  // but 1/201 is just below 0.5 and gives 0.
  expect([getPercentage(2, 3), getPercentage(199, 200), getPercentage(1, 200), getPercentage(1, 201)]).toEqual([67, 100, 1, 0])
})

// 199 of 200 is 99.5%, which reaches the threshold of 100 after rounding, so one mistake can still
// give three stars. Without any answers, even a threshold of 0 gives no star.
it.each([
  [7, 3, [60, 80, 100], 1],
  [17, 3, [60, 80, 100], 2],
  [199, 1, [60, 80, 100], 3],
  [1, 9, [60, 80, 100], 0],
  [0, 0, [0, 80, 100], 0],
])('calculates the stars for %i right and %i wrong answers', (rightCount, wrongCount, rates, stars) => {
  const thresholds = rates.map((rate, index) => ({ rate, star: index + 1 }))
  expect(calculateStars(rightCount, wrongCount, thresholds)).toBe(stars)
})

// 17 of 20 is 85%, which reaches both 80 and 60. The position in the list decides, not the rate,
// so the thresholds must be listed in ascending order to give the best result.
it('gives the stars of the last threshold that is reached, even if an earlier threshold gives more', () => {
  expect(calculateStars(17, 3, [{ rate: 100, star: 3 }, { rate: 80, star: 2 }, { rate: 60, star: 1 }])).toBe(1)
})

it('repeats the pairs of questions that were not answered right, and merges the new answers', () => {
  const rightDrill = createDrill(['1', '2'], ['01', '2'])
  // Pair 1 has a mistake in the first stream (0 for 2) and pair 3 in the second (0 for 9). One
  // mistake is enough to repeat both questions of a pair.
  const twinsDrill = createDrill(['1', '2', '3', '4', '5'], ['1', '0', '3', '4', '5'], {
    questions1: ['a', 'b', 'c', 'd', 'e'].map(name => [name]),
    qaInfo: ['1+0', '1+1', '1+2', '1+3', '1+4'].map(format => ({ format }) as QaInfo),
    answers1: ['6', '7', '8', '9', '10'],
    userAnswers1: ['6', '7', '8', '0', '10'],
  }, { calcType: 'twins' })
  const drills = [rightDrill, twinsDrill, createTwoFormsDrill(['32', '1'], ['0', '1'])]
  const repeatedDrills = selectWrongQuestions(drills)

  // `index` is the place of the drill in the original list, and `questions` are places within that
  // drill. The merge needs both to put the new answers back. The first drill is missing because 01
  // is accepted for 1.
  expect(repeatedDrills.map(({ index, questions }) => [index, questions])).toEqual([[1, [1, 3]], [2, [0]]])
  const [repeatedTwins, repeatedTwoForms] = repeatedDrills.map(({ row }) => row) as [CalcOptionsRow, CalcOptionsRow]
  expect(repeatedTwins.qa).toMatchObject({ answers: ['2', '4'], qaInfo: [{ format: '1+1' }, { format: '1+3' }], questions1: [['b'], ['d']], answers1: ['7', '9'], userAnswers: [], userAnswers1: [] })
  expect(getQuestionStreams(repeatedTwoForms).map(({ answers }) => answers)).toEqual([['12'], ['32']])

  // The child stops early: the second question of the last pair gets no new answer, and neither
  // does the full form 15+17.
  repeatedTwins.qa.userAnswers.push('2', '4')
  repeatedTwins.qa.userAnswers1.push('7')
  repeatedTwoForms.qa.userAnswers1.push('12')
  const mergedDrills = mergeAnswersOfRepeatedDrills(drills, repeatedDrills)
  // Questions without a new answer keep the old one, so the 0 for 9 and the 32 remain. The
  // accepted 01 comes out as the expected text 1, which the stricter count also takes as right.
  expect(mergedDrills.map(({ qa }) => [qa.userAnswers, qa.userAnswers1])).toEqual([
    [['1', '2'], []],
    [['1', '2', '3', '4', '5'], ['6', '7', '8', '0', '10']],
    [['32', '1'], ['12', '1']],
  ])
  // The original drill must not change, because the result screen still displays it.
  expect(twinsDrill.qa.userAnswers[1]).toBe('0')
})

it('selects all questions if the child has not answered any yet, and no drill if all answers are right', () => {
  const drills = [createDrill(['1', '2'], ['1', '2']), createTwoFormsDrill(['32'], ['12'])]
  // Unanswered questions are selected like wrong ones. If that covers a whole drill, the selected
  // drill equals the one without answers.
  expect(selectWrongQuestions(drills.slice(0, 1))).toEqual([])
  expect(selectWrongQuestions(drills.map(copyWithoutUserAnswers)).map(({ row }) => row)).toEqual(drills.map(copyWithoutUserAnswers))
})

it('never loses an answer, even if the child repeats the wrong questions several times and stops early', () => {
  // The fixed seed gives the same drills and answers in every run, so a failure can be repeated.
  setRandomSource(createSeededRandom(7))
  for (let round = 0; round < 200; round++) {
    /** The latest answer to each question, by the name of the question. */
    const latestAnswers = new Map<string, string>()
    const answerSomeQuestions = ({ qa }: CalcOptionsRow) => {
      // Both streams stop at the same question, as if the child had left the drill there. The rest
      // of each list is cut off and not filled with empty values.
      const reachedCount = randomInt(0, qa.questions.length)
      for (const [questions, answers, userAnswersKey] of [[qa.questions, qa.answers, 'userAnswers'], [qa.questions1, qa.answers1, 'userAnswers1']] as const) {
        qa[userAnswersKey] = answers.slice(0, reachedCount).map(answer => pickRandom([answer, `${answer}0`]))
        // Questions are recorded by name, because a repeated drill contains only some of them and
        // their places differ from the original.
        qa[userAnswersKey].forEach((answer, index) => latestAnswers.set(questions[index]![0]!, answer))
      }
    }
    const createQuestions = (stream: string, length: number) => Array.from({ length }, (_, index) => [`${stream}${index}`])
    // Answers start at 1 because a wrong answer is made by adding a 0. For 0 this would give 00,
    // which has the same value.
    const createAnswers = (questions: string[][]) => questions.map(() => `${randomInt(1, 99)}`)
    let drills = ['a', 'b', 'c'].map((name) => {
      // Odd rounds get a second stream of the same length, and even rounds have only one.
      const [questions, questions1] = [createQuestions(name, randomInt(1, 6)), [] as string[][]]
      if (round % 2)
        questions1.push(...createQuestions(`${name}'`, questions.length))
      return createDrill(createAnswers(questions), [], { questions, questions1, answers1: createAnswers(questions1) }, { calcType: 'twins' })
    })
    drills.forEach(answerSomeQuestions)

    for (let repetition = 0; repetition < 3; repetition++) {
      const repeatedDrills = selectWrongQuestions(drills)
      repeatedDrills.forEach(({ row }) => answerSomeQuestions(row))
      // The next repetition starts from the merged drills, so an answer must survive several
      // merges in a row.
      drills = mergeAnswersOfRepeatedDrills(drills, repeatedDrills)
      const mergedAnswers = drills.flatMap(({ qa }) => [
        ...qa.questions.map(([name], index) => [name, qa.userAnswers[index]]),
        ...qa.questions1.map(([name], index) => [name, qa.userAnswers1[index]]),
      ])
      // For a question that was never reached, both sides are undefined.
      expect(mergedAnswers).toEqual(mergedAnswers.map(([name]) => [name, latestAnswers.get(name!)]))
      // The request to the service must not contain null for questions that were never reached.
      expect(JSON.stringify(drills.map(({ qa }) => [qa.userAnswers, qa.userAnswers1]))).not.toContain('null')
    }
  }
  setRandomSource()
})
