/** Groups the fields of a form into lines, and finds the choices that need the most space on the screen. */
import type { Field, Fields, FieldWithOptions, Form, QuestionProperties } from './form'
import type { TrainingModeSettings } from '@/config/trainingModes'
import { cloneDeep, maxBy, sumBy, uniq } from 'es-toolkit'
import { isV2 } from '@/config/exercise'
import { createFallbackModeSettings } from '@/config/trainingModes'
import { askingForm } from './asking'
import { edit, read, shown } from './form'

interface Line<R> { heading?: string, apart?: boolean, fields: Field<R>[] }

const isCards = (field?: Field<any>) => field?.kind === 'choice' && field.look === 'cards'

export function groupFieldsIntoLines<R>(fields: Fields<R>, record: R): Line<R>[] {
  const lines: Line<R>[] = []
  for (const field of shown(fields, record)) {
    const lastLine = lines.at(-1)
    const startsLine = field.apart || field.row !== undefined || isCards(lastLine?.fields[0])
    if (lastLine && !startsLine)
      lastLine.fields.push(field)
    else
      lines.push({ heading: read(field.row, record), apart: field.apart, fields: [field] })
  }
  return lines
}

type EditableForm<R extends object> = Pick<Form<R>, 'fields' | 'correctChoices'>

/** Returns one copy of the record for each option of the field, with this option selected. */
function selectEachOption<R extends object>(form: EditableForm<R>, record: R, { at, options }: FieldWithOptions<R>): R[] {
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
export function getLongestHeadingLength<R extends object>(form: EditableForm<R>, record: R): number {
  const possibleRecords = [record]
  for (const field of shown(form.fields, record)) {
    if (field.kind === 'choice' && field.row)
      possibleRecords.push(...selectEachOption(form, record, field))
  }
  const lines = possibleRecords.flatMap(possibleRecord => groupFieldsIntoLines(form.fields, possibleRecord))
  return Math.max(...lines.map(({ heading = '' }) => heading.length))
}

/** Returns the number of characters that are always visible. A "cycle" field shows only one of its options. */
function countCharacters<R>(field: Field<R>, record: R): number {
  const options = field.kind === 'choice' || field.kind === 'several' ? read(field.options, record) : []
  const texts = [read(field.label, record), read(field.after, record), ...options.map(({ label }) => label)]
  return texts.join('').length
}

/** Returns the record for which the form is longest: the most lines, and of these records the most characters. */
function findLongestRecord<R>(fields: Fields<R>, records: R[]): R {
  const countLines = (record: R) => groupFieldsIntoLines(fields, record).length
  const maxLineCount = Math.max(...records.map(countLines))
  const recordsWithMostLines = records.filter(record => countLines(record) === maxLineCount)
  return maxBy(recordsWithMostLines, record => sumBy(shown(fields, record), field => countCharacters(field, record)))!
}

/** Returns all fields, including hidden fields and the fields of groups. */
function listAllFields<R>(fields: Fields<R>): Field<R>[] {
  return fields.flatMap(entry => 'fields' in entry ? listAllFields(entry.fields) : [entry])
}

/**
 * Returns a record in which the options that need the most lines are selected. Tries the fields one after the other, from
 * top to bottom. Each field keeps its longest option while the fields below it are tried.
 */
function selectLongestOptions<R extends object>(form: EditableForm<R>, initialRecord: R, includeCycleFields: boolean): R {
  let longestRecord = initialRecord
  for (const field of listAllFields(form.fields)) {
    const hasOptions = field.kind === 'choice' || (includeCycleFields && field.kind === 'cycle')
    // Check the visibility here, because an option that was selected further up can show or hide this field.
    if (hasOptions && shown(form.fields, longestRecord).includes(field))
      longestRecord = findLongestRecord(form.fields, [longestRecord, ...selectEachOption(form, longestRecord, field)])
  }
  return longestRecord
}

/** Returns the settings of the training mode that has the most fields. */
function findLongestModeSettings(questions: QuestionProperties, isFromService: boolean, includeCycleFields: boolean): TrainingModeSettings {
  const modeForm = askingForm(questions, isFromService)
  const settingsPerMode = questions.modes.map((mode) => {
    const initialSettings = { ...createFallbackModeSettings(isFromService), mode }
    return selectLongestOptions(modeForm, initialSettings, includeCycleFields)
  })
  return maxBy(settingsPerMode, modeSettings => shown(modeForm.fields, modeSettings).length)!
}

/**
 * Returns the choices with which the form needs the most lines. A page that has enough space for them has enough space
 * for all other choices.
 *
 * `includeCycleFields` also tries the options of "cycle" fields. It is false while the text size is calculated, because
 * the text shouldn't become smaller for a field that appears only after such a choice.
 */
export function findTallestFormState<R extends object>(
  form: Form<R>,
  includeCycleFields = false,
): { record: R, asking?: TrainingModeSettings, questions?: QuestionProperties } {
  const record = selectLongestOptions(form, form.initial(), includeCycleFields)
  const questions = form.questions?.(record)
  if (!questions)
    return { record }
  const modeSettings = findLongestModeSettings(questions, isV2(form.mode), includeCycleFields)
  // The selected mode must be the first in the list, because the mode panel can select the first mode when it opens.
  const modes = uniq([modeSettings.mode, ...questions.modes])
  return { record, asking: modeSettings, questions: { ...questions, modes } }
}
