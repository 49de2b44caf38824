/** A drill may ask two questions at once: when it does, and how one list of questions becomes two streams. */
import type { CalcCfg, ExerciseQa, QaInfo } from '@/config/exercise'
import { isNil, omitBy } from 'es-toolkit'

export const emptyQa = (): ExerciseQa => ({ questions: [], answers: [], userAnswers: [], questions1: [], answers1: [], userAnswers1: [] })

/** An answer as drills, results and reviews expect it: a text without separators. */
export const keyText = (answer: string | number | null | undefined) => `${answer ?? ''}`.replaceAll(',', '')

const soundInfo = (info: QaInfo): QaInfo => isNil(info?.contrast?.answer) ? info : { ...info, contrast: { ...info.contrast, answer: keyText(info.contrast.answer) } }

/** A set that was stored, perhaps before a list was there, or with numbers as its keys. */
export function storedQa(stored: Partial<ExerciseQa>): ExerciseQa {
  const qa = { ...emptyQa(), ...omitBy({ ...stored }, isNil) }
  return { ...qa, answers: qa.answers.map(keyText), answers1: qa.answers1.map(keyText), ...qa.qaInfo && { qaInfo: qa.qaInfo.map(soundInfo) } }
}

/** Questions as a generator makes them, before anybody has answered. */
export type GeneratedQa = Pick<ExerciseQa, 'questions' | 'answers' | 'qaInfo' | 'statistics'>

/** Whether a drill asks for a second stream beside its first. */
export function authTwins({ calcType, options }: CalcCfg): boolean {
  return calcType === 'lightningcal' && options.twins
}

/** Cuts a set into its two streams. `asked` is the number of questions that both together were to have. */
export function sliceQa(data: GeneratedQa, asked: number, isTwins: boolean): ExerciseQa {
  if (!isTwins || asked <= 0 || asked % 2)
    return { ...emptyQa(), ...data }
  const half = Math.floor(data.questions.length / 2)
  return {
    ...emptyQa(),
    questions: data.questions.slice(0, half),
    answers: data.answers.slice(0, half),
    questions1: data.questions.slice(half),
    answers1: data.answers.slice(half),
    ...data.qaInfo && { qaInfo: data.qaInfo.slice(0, half), qaInfo1: data.qaInfo.slice(half) },
  }
}
