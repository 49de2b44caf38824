/** How the fields of a form stand on a page, one line below the other. */
import type { Field, Fields, Form } from './form'
import { cloneDeep, maxBy, sumBy } from 'es-toolkit'
import { isV2 } from '@/config/exercise'
import { ownModes } from '@/config/trainingModes'
import { askingForm } from './asking'
import { edit, read, shown } from './form'

interface Line<R> { head?: string, apart?: boolean, fields: Field<R>[] }

const isCards = (field?: Field<any>) => field?.kind === 'choice' && field.look === 'cards'

export function linesOf<R>(fields: Fields<R>, record: R): Line<R>[] {
  const lines: Line<R>[] = []
  for (const field of shown(fields, record)) {
    if (!lines.length || field.apart || field.row !== undefined || isCards(lines.at(-1)!.fields[0]))
      lines.push({ head: field.row === undefined ? undefined : read(field.row, record), apart: field.apart, fields: [] })
    lines.at(-1)!.fields.push(field)
  }
  return lines
}

type Choosing = 'choice' | 'cycle'

/** What a record becomes by each option of a field. */
function choices<R extends object>(form: Pick<Form<R>, 'fields' | 'settle'>, record: R, { at, options }: Field<R> & { kind: Choosing }) {
  return read(options, record).map(({ value }) => {
    const other = cloneDeep(record)
    edit(form, other, at, value)
    return other
  })
}

/** Letters of the longest head, also of those that a choice behind a head would bring: it stays where it is. */
export function headOf<R extends object>(form: Pick<Form<R>, 'fields' | 'settle'>, record: R) {
  const others = shown(form.fields, record).flatMap(field => field.kind === 'choice' && field.row ? choices(form, record, field) : [])
  return Math.max(...[record, ...others].flatMap(record => linesOf(form.fields, record)).map(({ head = '' }) => head.length))
}

/** Of as many lines, those with the most to read are the longest. */
function lengthOf<R>(fields: Fields<R>, record: R) {
  const letters = sumBy(shown(fields, record), (field) => {
    const options = field.kind === 'choice' || field.kind === 'several' ? read(field.options, record) : []
    return [read(field.label, record), read(field.after, record), ...options.map(({ label }) => label)].join('').length
  })
  return linesOf(fields, record).length * 1000 + letters
}

/** A record with the choices that take the most lines. */
function stretched<R extends object>(form: Pick<Form<R>, 'fields' | 'settle'>, record: R, steppers: boolean) {
  // What was chosen may bring further choices.
  for (let at = 0; at < shown(form.fields, record).length; at++) {
    const field = shown(form.fields, record)[at]!
    if (field.kind === 'choice' || (steppers && field.kind === 'cycle'))
      record = maxBy([record, ...choices(form, record, field)], record => lengthOf(form.fields, record))!
  }
  return record
}

/**
 * The choices that take the most lines: a page that has room for them has room for all others. A form isn't made smaller
 * for the field that a stepper may bring, so steppers count only where that is asked for.
 */
export function longest<R extends object>({ mode, ...form }: Form<R>, steppers = false) {
  const record = stretched(form, form.initial(), steppers)
  const questions = form.questions?.(record)
  if (!questions)
    return { record }
  const v2 = isV2(mode)
  const settings = askingForm(questions, v2)
  const ways = questions.modes.map(mode => stretched(settings, { ...ownModes(v2), mode }, steppers))
  const asking = maxBy(ways, asking => shown(settings.fields, asking).length)!
  // The panel of the ways may begin with the first.
  return { record, asking, questions: { ...questions, modes: [...new Set([asking.mode, ...questions.modes])] } }
}
