/**
 * Types and functions for the forms on which a child or a teacher sets up a drill.
 *
 * A form is a list of fields that edit one record. The screen shows the fields in the order of the list. To add a
 * setting to a form, add a field:
 *
 *     { at: 'params1.strokes', label: '笔数', kind: 'number', min: 1, max: 50 }
 *
 * The student's set-up screens, the teacher's homework editor and the local service all use the same forms.
 */
import type { SelectableFormulaGroup } from '@/config/dataConfig/serviceDrillParams'
import type { DrillAndOptions } from '@/config/drills'
import type { CalcCfg, ExerciseMode } from '@/config/exercise'
import type { TrainingMode, TrainingModeSettings } from '@/config/trainingModes'
import { clampToRange } from '@/utils/stepper'

/** Selects the edition for which a form is created. */
export type Role = 'student' | 'teacher'

/** The path of a value in a record, for example "params1.strokes". An array is one value, so no path leads into it. */
export type FieldPath<R> = {
  [K in keyof R & string]: NonNullable<R[K]> extends readonly unknown[] ? K
    : NonNullable<R[K]> extends object ? `${K}.${FieldPath<NonNullable<R[K]>>}` : K
}[keyof R & string]

/** A fixed value, or a function that computes the value from the record. */
export type ValueOrGetter<R, T> = T | ((record: R) => T)

export interface Option {
  value: string | number | boolean
  label: string
  icon?: string
  /** Small text after the label, for example 级. */
  unit?: string
}

interface FieldBase<R> {
  /** The path of the value that the field edits. */
  at: FieldPath<R>
  /** Text before the control. */
  label?: ValueOrGetter<R, string>
  /** Text after the control, for example a unit. */
  after?: ValueOrGetter<R, string>
  /** The heading of a new line that begins with this field. An empty text begins a new line without a heading. */
  row?: ValueOrGetter<R, string>
  /** True if the field begins a new line below a dashed separator. */
  apart?: boolean
  /** The field is visible only while this is true. Default: true. */
  when?: ValueOrGetter<R, boolean>
  /** Returns true while the field is visible but can't be changed. */
  locked?: (record: R) => boolean
}

/** Converts between the text that the user types and the value that is stored. */
export interface TextConversion {
  /** Removes invalid characters from the typed text. */
  clean?: (text: string) => string
  /** Converts the typed text to the stored value. */
  read: (text: string) => unknown
  /** Converts the stored value to text. */
  show: (value: any) => string
}

/** A number between two limits, with a plus button and a minus button. */
interface NumberField<R> extends FieldBase<R> {
  kind: 'number'
  min: ValueOrGetter<R, number>
  max: ValueOrGetter<R, number>
  step?: number
  /** Adds buttons for steps of 10 and 100. */
  jumps?: true
  /** The number can't be typed, even in the teacher edition. */
  stepped?: true
}

/** One of several options. Shows the selected option, with buttons for the previous and the next option. */
interface CycleField<R> extends FieldBase<R> {
  kind: 'cycle'
  options: ValueOrGetter<R, readonly Option[]>
  /** Shows a single button instead, which selects the next option. The text on the button is the field's `label`. */
  isSingleButton?: true
  /** Shows a drop-down list instead, but only in the teacher edition. */
  picked?: true
}

/** One of several options, all visible. */
interface ChoiceField<R> extends FieldBase<R> {
  kind: 'choice'
  options: ValueOrGetter<R, readonly Option[]>
  /** "tiles": buttons on one line. "board": larger buttons on two lines. Default: radio buttons. */
  look?: 'cards' | 'tabs' | 'tiles' | 'board'
}

/** Any number of options. Their values are stored in the order in which the user selected them. */
interface MultipleChoiceField<R> extends FieldBase<R> {
  kind: 'several'
  options: ValueOrGetter<R, readonly Option[]>
  /** Adds a checkbox 全选 (select all). When the user unticks the checkbox, these values stay selected. */
  all?: readonly string[]
  /** The last selected option can't be deselected. */
  keepsOne?: true
}

/** One or more of the digits 1 to 9. Stored as one number in the order of selection, for example 52. */
interface DigitsField<R> extends FieldBase<R> {
  kind: 'digits'
}

/** Yes or no: a checkbox, or a switch between the texts `off` and `on` if they are given. */
interface SwitchField<R> extends FieldBase<R> {
  kind: 'switch'
  off?: string
  on?: string
}

interface TextField<R> extends FieldBase<R>, TextConversion {
  kind: 'text'
  placeholder: string
  /** The maximum number of characters. The field becomes a text area with several lines. */
  maxLength?: number
}

/** Formulas of a teaching order. Several groups are shown side by side, a single group with full formula names. */
interface FormulasField<R> extends FieldBase<R> {
  kind: 'formulas'
  groups: ValueOrGetter<R, readonly SelectableFormulaGroup[]>
}

export type FieldWithOptions<R> = CycleField<R> | ChoiceField<R> | MultipleChoiceField<R>

export type Field<R> = FieldWithOptions<R> | NumberField<R> | DigitsField<R> | SwitchField<R> | TextField<R> | FormulasField<R>

/** Fields that are visible only while `when` is true. */
interface FieldGroup<R> { when: ValueOrGetter<R, boolean>, fields: Fields<R> }

export type Fields<R> = readonly (Field<R> | FieldGroup<R>)[]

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
  /** The maximum number of operands that can be shown as beads. */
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
  /** Only for 扩位提速. "pairs": each question is asked again with more digits. "loop": the same operands are repeated. */
  extended?: 'pairs' | 'loop'
}

export interface FormBase<R extends object> {
  mode: ExerciseMode
  title: string
  /** Creates a record with default values. */
  initial: () => R
  fields: Fields<R>
  /**
   * Corrects values that conflict with the value that the user has just chosen. Also called if the user chooses the
   * same value again, but never for a stored record. Returns a path if another field must be reported as changed.
   */
  correctChoices?: (record: R, changed: FieldPath<R>, previousValue: unknown) => FieldPath<R> | void
  /** Returns an error message for the user if no questions can be made from the record. */
  refusal?: (record: R) => string | undefined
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
  arrange?: (modeSettings: TrainingModeSettings, record: R, changed?: FieldPath<R>) => void
  drill?: undefined
}

/** A form for a single drill, without training modes. */
export interface SingleDrillForm<R extends object> extends FormBase<R> {
  /** Returns the drill and its options. */
  drill: (record: R) => DrillAndOptions & Pick<CalcCfg, 'params'>
  /** True if the user can choose the number of questions. Otherwise the drill has one question. */
  hasQuestionCount?: boolean
  questions?: undefined
  arrange?: undefined
}

export type Form<R extends object> = MultiModeForm<R> | SingleDrillForm<R>

/** Returns a fixed value unchanged. If the value is a function, calls the function with the record. */
export function read<R, T>(valueOrGetter: ValueOrGetter<R, T>, record: R): T {
  return typeof valueOrGetter === 'function' ? (valueOrGetter as (record: R) => T)(record) : valueOrGetter
}

/** Returns the object that contains the value, and the key of the value in this object. */
function findParent(record: object, path: string): [parent: Record<string, unknown>, key: string] {
  const parentKeys = path.split('.')
  const lastKey = parentKeys.pop()!
  let parent: any = record
  for (const key of parentKeys)
    parent = parent[key]
  return [parent, lastKey]
}

export function valueAt(record: object, path: string): unknown {
  const [parent, key] = findParent(record, path)
  return parent[key]
}

export function setValueAt(record: object, path: string, value: unknown): void {
  const [parent, key] = findParent(record, path)
  parent[key] = value
}

/** Returns the visible fields, including the fields of visible groups. */
export function shown<R>(allFields: Fields<R>, record: R): Field<R>[] {
  const visibleEntries = allFields.filter(({ when = true }) => read(when, record))
  return visibleEntries.flatMap(entry => 'fields' in entry ? shown(entry.fields, record) : [entry])
}

/** Returns the number if it is within the limits of the field, otherwise the closest limit. */
function clampToLimits<R>(value: number, { min, max }: NumberField<R>, record: R): number {
  return clampToRange(value, { min: read(min, record), max: read(max, record) })
}

/** Corrects all visible, unlocked numbers that are outside their limits. Empty numbers become the lower limit. */
export function clampVisibleNumbers<R extends object>({ fields }: Pick<Form<R>, 'fields'>, record: R): void {
  const numberFields = shown(fields, record).filter(field => field.kind === 'number')
  // Each field twice, because a limit can depend on a number further down in the form.
  for (const field of [...numberFields, ...numberFields]) {
    if (field.locked?.(record))
      continue
    const value = valueAt(record, field.at) as number | undefined
    setValueAt(record, field.at, clampToLimits(value ?? read(field.min, record), field, record))
  }
}

/** Returns the lower limit if the user has emptied a number field, otherwise the value itself. */
function replaceEmptyNumber<R>(fields: Fields<R>, record: R, path: FieldPath<R>, value: unknown): unknown {
  if (value !== undefined && value !== null)
    return value
  const field = shown(fields, record).find(({ at }) => at === path)
  return field?.kind === 'number' ? read(field.min, record) : value
}

/**
 * Stores a value that the user has chosen, and corrects all values that depend on it. Returns the path of the field that
 * must be reported as changed. This is `path`, unless the form's `correctChoices` returns another one.
 */
export function edit<R extends object>(form: Pick<Form<R>, 'fields' | 'correctChoices'>, record: R, path: FieldPath<R>, value: unknown): FieldPath<R> {
  const previousValue = valueAt(record, path)
  setValueAt(record, path, replaceEmptyNumber(form.fields, record, path, value))
  const correctedPath = form.correctChoices?.(record, path, previousValue)
  clampVisibleNumbers(form, record)
  return correctedPath ?? path
}

function isOffered<R>(value: unknown, { options }: FieldWithOptions<R>, record: R): boolean {
  return read(options, record).some(option => option.value === value)
}

/** Returns whether the field has a valid value. Texts, digits and formulas aren't checked. */
function hasValidValue<R extends object>(field: Field<R>, record: R): boolean {
  const value = valueAt(record, field.at)
  switch (field.kind) {
    case 'number':
      return !!field.locked?.(record) || (typeof value === 'number' && value === clampToLimits(value, field, record))
    case 'choice':
    case 'cycle':
      return isOffered(value, field, record)
    case 'several':
      return Array.isArray(value) && value.every(item => isOffered(item, field, record))
    case 'switch':
      return typeof value === 'boolean'
    default:
      return true
  }
}

/** Returns the label or heading of the first visible field with an invalid value. Returns undefined if there is none. */
export function findInvalidFieldLabel<R extends object>(form: Form<R>, record: R): string | undefined {
  const invalidField = shown(form.fields, record).find(field => !hasValidValue(field, record))
  if (invalidField)
    return read(invalidField.label ?? invalidField.row, record) || '选项'
}

/**
 * Returns the list with the value added, or without the value if the list already contains it. If `keepsOne` is true,
 * the last value is never removed.
 */
export function toggleValue<Value>(selected: readonly Value[], value: Value, keepsOne = false): readonly Value[] {
  if (!selected.includes(value))
    return [...selected, value]
  if (keepsOne && selected.length === 1)
    return selected
  return selected.filter(item => item !== value)
}
