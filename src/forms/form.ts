/**
 * What can be chosen about a drill, written down as data. A form is a list of fields over one record, in the order in
 * which they stand on the screen; whoever wants a new choice adds a line:
 *
 *     { at: 'offsidePlus.strokes', label: '笔数', kind: 'number', min: 2, max: 12 }
 *
 * The student's set-up screens, the rows of the teacher's homework and the checks of the local service read the same
 * list. What differs between the two editions is told by `side`, from which each form is made.
 */
import type { FormulaPick } from '@/config/dataConfig/served'
import type { DrillAndOptions } from '@/config/drills'
import type { CalcCfg, ExerciseMode } from '@/config/exercise'
import type { ModeCfgParams, TrainingMode } from '@/config/trainingModes'
import { bounded } from '@/utils/stepper'

export type Side = 'student' | 'teacher'

/** Where a value stands in a record: "offsidePlus.strokes". */
export type Path<R> = {
  [K in keyof R & string]: NonNullable<R[K]> extends readonly unknown[] ? K
    : NonNullable<R[K]> extends object ? `${K}.${Path<NonNullable<R[K]>>}` : K
}[keyof R & string]

/** The same for every record, or made from it. */
type Of<R, T> = T | ((record: R) => T)

export interface Option { value: string | number | boolean, label: string, icon?: string, /** Stands small behind the label. */ unit?: string }

interface Place<R> {
  at: Path<R>
  /** In front of the control. */
  label?: Of<R, string>
  /** Behind the control: its unit, or how the sentence goes on. */
  after?: Of<R, string>
  /** Opens a line, with this text at its head. */
  row?: Of<R, string>
  /** Opens a line below a rule. */
  apart?: boolean
  when?: Of<R, boolean>
  /** On show, but not to be changed. */
  locked?: (record: R) => boolean
}

interface Kinds<R> {
  /** Moves in steps between two bounds. */
  number: { min: Of<R, number>, max: Of<R, number>, step?: number, /** Has further buttons for steps of ten and a hundred. */ jumps?: true, /** Can't be typed, not even by a teacher. */ stepped?: true }
  /** One of several, gone through one after the other. */
  cycle: { options: Of<R, readonly Option[]>, /** One button goes on to the next, and its label says what that does. */ button?: true, /** A teacher has them all in a list. */ picked?: true }
  /** One of several, all on show: tiles stand on one line, a board of large ones on two. */
  choice: { options: Of<R, readonly Option[]>, look?: 'cards' | 'tabs' | 'tiles' | 'board' }
  /** Any of several, in the order of ticking. */
  several: { options: Of<R, readonly Option[]>, /** What stays when all are given up at once; without it there is no tick for all. */ all?: readonly string[], /** The last one can't be given up. */ keepsOne?: true }
  /** Any of the digits 1 to 9, kept as one number in the order of ticking; the last one can't be given up. */
  digits: object
  /** Yes or no: one mark, or two words with a switch between them. */
  switch: { off?: string, on?: string }
  text: { placeholder: string, /** Takes several lines, up to so many characters. */ long?: number, /** What stays of a typed text. */ clean?: (text: string) => string, /** The value that a text stands for. */ read: (text: string) => unknown, show: (value: any) => string }
  /** Formulas of a teaching order: those of all groups side by side, or of one group with their full names. */
  formulas: { groups: Of<R, readonly FormulaPick[]> }
}

export type Field<R> = { [Kind in keyof Kinds<R>]: Place<R> & { kind: Kind } & Kinds<R>[Kind] }[keyof Kinds<R>]

/** Fields that are only there while something holds. */
interface Group<R> { when: Of<R, boolean>, fields: Fields<R> }

export type Fields<R> = readonly (Field<R> | Group<R>)[]

/** What the ways of asking must know of the questions. */
export interface Questions {
  /** Numbers come one after the other; a product or quotient comes as a whole, and so does a chain of factors. Of an exam a teacher doesn't know which will come. */
  kind: 'chain' | 'whole' | 'factors' | 'any'
  /** The ways in which they can be asked. */
  modes: readonly TrainingMode[]
  /** Those in which a question is written down as a whole. */
  written: readonly TrainingMode[]
  /** Those in which the layout can be chosen, by default 看心算. A child chooses it for every chain of the service. */
  layouts?: readonly TrainingMode[]
  /** Most numbers of a question that can be shown as beads. */
  strokes: number
  /** The numbers can be made to roll, and more of them than fit on one line must. */
  rolling?: 'may' | 'must'
  /** An exam is as long as its level fixes it. */
  exam?: boolean
  /** Two questions can be flashed side by side. */
  twins?: boolean
  /** Every question comes plain and with more digits; the other kind of extended drill repeats a row of numbers. */
  extended?: 'pairs' | 'loop'
}

export interface Common<R extends object> {
  mode: ExerciseMode
  title: string
  /** A fresh record. */
  initial: () => R
  fields: Fields<R>
  /**
   * Puts a record right after a person has chosen a value, be it the one that was there before. A stored record never passes
   * here. Gives the field that has changed where that isn't the same one.
   */
  settle?: (record: R, changed: Path<R>, before: unknown) => Path<R> | void
  /** Why the record can't be asked for, in words for its user. */
  refusal?: (record: R) => string | undefined
}

/** Its questions can be asked in several ways. */
export interface OpenForm<R extends object> extends Common<R> {
  questions: (record: R) => Questions
  /** What the questions are made from. */
  params: (record: R, asking: ModeCfgParams) => CalcCfg['params']
  /** What a choice does to the settings of the ways: when the form opens on a record, and after a field was changed. */
  arrange?: (asking: ModeCfgParams, record: R, changed?: Path<R>) => void
  drill?: undefined
}

/** It stands for one drill. */
export interface SingleForm<R extends object> extends Common<R> {
  drill: (record: R) => DrillAndOptions & Pick<CalcCfg, 'params'>
  /** It asks as many questions as are chosen, not just one. */
  counted?: boolean
  questions?: undefined
  arrange?: undefined
}

export type Form<R extends object> = OpenForm<R> | SingleForm<R>

export function read<R, T>(value: Of<R, T>, record: R): T {
  return typeof value === 'function' ? (value as (record: R) => T)(record) : value
}

/** The record that holds the value of a path, and its name there. */
function holder(record: object, at: string): [Record<string, unknown>, string] {
  const names = at.split('.')
  const last = names.pop()!
  return [names.reduce<any>((inner, name) => inner[name], record), last]
}

export function valueAt(record: object, at: string): unknown {
  const [inner, name] = holder(record, at)
  return inner[name]
}

export function setAt(record: object, at: string, value: unknown) {
  const [inner, name] = holder(record, at)
  inner[name] = value
}

/** Brings the numbers on show between their bounds; an emptied one takes the lower. */
export function keepBounds<R extends object>({ fields }: Pick<Form<R>, 'fields'>, record: R) {
  // Twice, because a bound may follow from a number that stands further down.
  for (const field of [...shown(fields, record), ...shown(fields, record)]) {
    if (field.kind === 'number' && !field.locked?.(record))
      setAt(record, field.at, bounded(valueAt(record, field.at) as number | undefined ?? -Infinity, { min: read(field.min, record), max: read(field.max, record) }))
  }
}

/** A person has chosen something. An emptied number takes its lower bound, and one whose bound has moved goes along. Tells what has changed by it. */
export function edit<R extends object>(form: Pick<Form<R>, 'fields' | 'settle'>, record: R, at: Path<R>, value: unknown): Path<R> {
  const before = valueAt(record, at)
  const field = shown(form.fields, record).find(field => field.at === at)
  setAt(record, at, value ?? (field?.kind === 'number' ? read(field.min, record) : value))
  const changed = form.settle?.(record, at, before) ?? at
  keepBounds(form, record)
  return changed
}

/** The fields that are on show. */
export function shown<R>(fields: Fields<R>, record: R): Field<R>[] {
  return fields.filter(({ when = true }) => read(when, record)).flatMap(entry => 'fields' in entry ? shown(entry.fields, record) : [entry])
}

/** What stands before the first field that holds a value which nobody could have chosen there. */
export function unsound<R extends object>(form: Form<R>, record: R): string | undefined {
  const field = shown(form.fields, record).find((field) => {
    const value = valueAt(record, field.at)
    const offered = 'options' in field ? read(field.options, record).map(option => option.value) : []
    switch (field.kind) {
      case 'number': return !field.locked?.(record) && !(typeof value === 'number' && value === bounded(value, { min: read(field.min, record), max: read(field.max, record) }))
      case 'choice': case 'cycle': return !offered.includes(value as Option['value'])
      case 'several': return !Array.isArray(value) || !value.every(each => offered.includes(each))
      case 'switch': return typeof value !== 'boolean'
      default: return false
    }
  })
  return field && (read(field.label ?? field.row, record) || '选项')
}

/** Ticks one of several, or takes its tick away. */
export function ticked<Value>(list: readonly Value[], value: Value, keepsOne = false): readonly Value[] {
  if (!list.includes(value))
    return [...list, value]
  return keepsOne && list.length === 1 ? list : list.filter(each => each !== value)
}
