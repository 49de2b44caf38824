/**
 * The fields of the forms on which a child or a teacher sets up a drill. Each field edits one value of a record. The
 * screen shows the fields in the order of the list. To add a setting to a form, add a field:
 *
 *     { path: 'params1.strokes', label: '笔数', kind: 'number', min: 1, max: 50 }
 */
import type { SelectableFormulaGroup } from '@/config/dataConfig/serviceDrillParams'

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
  path: FieldPath<R>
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
interface TextConversion {
  /** Removes invalid characters from the typed text. */
  clean?: (text: string) => string
  /** Converts the typed text to the stored value. */
  read: (text: string) => unknown
  /** Converts the stored value to text. */
  show: (value: any) => string
}

/** A number between two limits, with a plus button and a minus button. */
export interface NumberField<R> extends FieldBase<R> {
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
