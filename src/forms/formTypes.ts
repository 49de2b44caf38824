/**
 * Types of the forms on which a child or a teacher sets up a drill. The student's set-up screens, the teacher's homework
 * editor and the local service all use the same forms.
 */
import type { FieldPath, Fields } from './fieldTypes'
import type { DrillAndOptions } from '@/config/drills'
import type { CalcCfg, ExerciseMode } from '@/config/exercise'
import type { TrainingMode, TrainingModeSettings } from '@/config/trainingModes'

/** Selects the edition for which a form is created. */
export type Role = 'student' | 'teacher'

/** Properties of a form's questions. They decide which training modes and settings the user can choose. */
export interface QuestionProperties {
  /**
   * "chain": an add-subtract question such as 12+5-3, shown operand by operand. "whole": a multiplication or division,
   * shown as one equation. "factors": a multiplication of three or more factors, also shown as one equation. "any": not
   * known in advance, for example in an exam.
   */
  kind: 'chain' | 'whole' | 'factors' | 'any'
  /** The training modes that the user can choose. */
  modes: readonly TrainingMode[]
  /** The training modes that show the whole question as one equation, not operand by operand. */
  written: readonly TrainingMode[]
  /**
   * The training modes in which the user can choose a horizontal or vertical layout. Default: only 看心算. In some cases,
   * this list has no effect. For example, a child can always choose the 看心算 layout of add-subtract questions that come
   * from the question service.
   */
  layouts?: readonly TrainingMode[]
  /**
   * The maximum of the setting 影像笔数 (how many operands are shown as beads). 0 hides the setting. Elsewhere, `strokes`
   * is the number of operands of a question.
   */
  strokes: number
  /**
   * For forms that ask for the direction in which the operands scroll. "must": the user can't switch scrolling off,
   * because the operands don't fit on one line. If missing, the field asks whether the operands scroll at all.
   */
  scrolling?: 'may' | 'must'
  /** True for an exam: the level defines the number of questions, so the user can't choose it. */
  exam?: boolean
  /** True if two questions can be shown side by side (一脑双算). */
  twins?: boolean
  /**
   * Only for the question type 扩位提速. "pairs": each question is asked again with more digits. "loop": the option
   * 定数循环, which repeats the numbers that the user has entered. Both values hide the setting 显示题目 of 听心算 and 听珠算.
   * "pairs" also hides 过程影像, and so does "loop" in the teacher edition.
   */
  extended?: 'pairs' | 'loop'
}

/** The part of a form that is needed to show its fields and to edit a record with them. */
export interface EditableForm<R extends object> {
  fields: Fields<R>
  /**
   * Corrects values that conflict with the value that the user has just chosen. Also called if the user chooses the
   * same value again, but never for a stored record. Returns a path if another field must be reported as changed.
   */
  adjustChoices?: (record: R, changed: FieldPath<R>, previousValue: unknown) => FieldPath<R> | void
}

export interface FormBase<R extends object> extends EditableForm<R> {
  mode: ExerciseMode
  title: string
  /** Creates a record with default values. */
  createRecord: () => R
  /** Returns an error message for the user if no questions can be made from the record. */
  findError?: (record: R) => string | undefined
}

/** A form whose questions can be asked in several training modes. */
export interface MultiModeForm<R extends object> extends FormBase<R> {
  questions: (record: R) => QuestionProperties
  /** Returns the parameters from which the questions are generated. */
  params: (record: R, modeSettings: TrainingModeSettings) => CalcCfg['params']
  /**
   * Adapts the training mode settings to the record. Called after each change, and without `changed` for default
   * settings.
   */
  adaptModeSettings?: (modeSettings: TrainingModeSettings, record: R, changed?: FieldPath<R>) => void
  drill?: undefined
}

/** A form for a single drill, without training modes. */
export interface SingleDrillForm<R extends object> extends FormBase<R> {
  /** Returns the drill and its options. */
  drill: (record: R) => DrillAndOptions & Pick<CalcCfg, 'params'>
  /** True if the user can choose the number of questions. Otherwise the drill has one question. */
  hasQuestionCount?: boolean
  questions?: undefined
  adaptModeSettings?: undefined
}

export type Form<R extends object> = MultiModeForm<R> | SingleDrillForm<R>
