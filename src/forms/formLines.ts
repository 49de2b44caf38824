/** Groups the fields of a form into lines, and finds the choices that need the most space on the screen. */
import type { Field, Fields, Form, QuestionProperties } from './form'
import type { TrainingModeSettings } from '@/config/trainingModes'
import { cloneDeep, maxBy, sumBy } from 'es-toolkit'
import { isV2 } from '@/config/exercise'
import { createFallbackModeSettings } from '@/config/trainingModes'
import { askingForm } from './asking'
import { edit, read, shown } from './form'

interface Line<R> { heading?: string, apart?: boolean, fields: Field<R>[] }

const isCards = (field?: Field<any>) => field?.kind === 'choice' && field.look === 'cards'

export function groupFieldsIntoLines<R>(fields: Fields<R>, record: R): Line<R>[] {
  const lines: Line<R>[] = []
  for (const field of shown(fields, record)) {
    if (!lines.length || field.apart || field.row !== undefined || isCards(lines.at(-1)!.fields[0]))
      lines.push({ heading: field.row === undefined ? undefined : read(field.row, record), apart: field.apart, fields: [] })
    lines.at(-1)!.fields.push(field)
  }
  return lines
}

type ChoiceKind = 'choice' | 'cycle'

/** Returns one copy of the record for each option of the field, with this option selected. */
function selectEachOption<R extends object>(form: Pick<Form<R>, 'fields' | 'correctChoices'>, record: R, { at, options }: Field<R> & { kind: ChoiceKind }) {
  return read(options, record).map(({ value }) => {
    const copy = cloneDeep(record)
    edit(form, copy, at, value)
    return copy
  })
}

/**
 * Returns the number of characters in the longest line heading. Includes headings that only appear after another choice
 * in a field that has a heading itself. So the fields don't move when the user makes this choice.
 */
export function getLongestHeadingLength<R extends object>(form: Pick<Form<R>, 'fields' | 'correctChoices'>, record: R): number {
  const otherRecords = shown(form.fields, record).flatMap(field => field.kind === 'choice' && field.row ? selectEachOption(form, record, field) : [])
  return Math.max(...[record, ...otherRecords].flatMap(record => groupFieldsIntoLines(form.fields, record)).map(({ heading = '' }) => heading.length))
}

/** Returns the size of a form as a number for comparison. Each line counts 1000, each character counts 1. */
function measureForm<R>(fields: Fields<R>, record: R): number {
  const textLength = sumBy(shown(fields, record), (field) => {
    const options = field.kind === 'choice' || field.kind === 'several' ? read(field.options, record) : []
    return [read(field.label, record), read(field.after, record), ...options.map(({ label }) => label)].join('').length
  })
  return groupFieldsIntoLines(fields, record).length * 1000 + textLength
}

/** Returns a record in which the options that need the most lines are selected. */
function selectLongestOptions<R extends object>(form: Pick<Form<R>, 'fields' | 'correctChoices'>, record: R, includeCycleFields: boolean) {
  // The visible fields are computed again for each index, because a selected option can add fields.
  for (let index = 0; index < shown(form.fields, record).length; index++) {
    const field = shown(form.fields, record)[index]!
    if (field.kind === 'choice' || (includeCycleFields && field.kind === 'cycle'))
      record = maxBy([record, ...selectEachOption(form, record, field)], record => measureForm(form.fields, record))!
  }
  return record
}

/**
 * Returns the choices with which the form needs the most lines. A page that has enough space for them has enough space
 * for all other choices.
 *
 * `includeCycleFields` also tries the options of "cycle" fields. It is false while the text size is calculated, because
 * the text shouldn't become smaller for a field that appears only after such a choice.
 */
export function findTallestFormState<R extends object>({ mode, ...form }: Form<R>, includeCycleFields = false): { record: R, asking?: TrainingModeSettings, questions?: QuestionProperties } {
  const record = selectLongestOptions(form, form.initial(), includeCycleFields)
  const questions = form.questions?.(record)
  if (!questions)
    return { record }
  const isFromService = isV2(mode)
  const modeForm = askingForm(questions, isFromService)
  const settingsPerMode = questions.modes.map(mode => selectLongestOptions(modeForm, { ...createFallbackModeSettings(isFromService), mode }, includeCycleFields))
  const modeSettings = maxBy(settingsPerMode, modeSettings => shown(modeForm.fields, modeSettings).length)!
  // The selected mode must be the first in the list, because the mode panel can select the first mode when it opens.
  return { record, asking: modeSettings, questions: { ...questions, modes: [...new Set([modeSettings.mode, ...questions.modes])] } }
}
