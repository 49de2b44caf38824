/**
 * Estimates with which choices a form needs the most space on the screen. Only counts lines, fields and characters,
 * because it would take too long to measure the form with all choices.
 */
import type { Field, Fields } from './fieldTypes'
import type { EditableForm, Form, QuestionProperties } from './formTypes'
import type { TrainingModeSettings } from '@/config/trainingModes'
import { maxBy, sumBy, uniq } from 'es-toolkit'
import { isServiceMode } from '@/config/exercise'
import { createFallbackModeSettings } from '@/config/trainingModes'
import { getVisibleFields, resolveValue } from './form'
import { copyRecordForEachOption, groupFieldsIntoLines } from './formLines'
import { createTrainingModeForm } from './trainingModeForm'

/** Returns the number of characters that are always visible. A "cycle" field shows only one of its options. */
function countCharacters<R>(field: Field<R>, record: R): number {
  const options = field.kind === 'choice' || field.kind === 'several' ? resolveValue(field.options, record) : []
  const texts = [resolveValue(field.label, record), resolveValue(field.after, record), ...options.map(({ label }) => label)]
  return texts.join('').length
}

/** Returns the record for which the form is longest: the most lines, and of these records the most characters. */
function findLongestRecord<R>(fields: Fields<R>, records: R[]): R {
  const countLines = (record: R) => groupFieldsIntoLines(fields, record).length
  const maxLineCount = Math.max(...records.map(countLines))
  const recordsWithMostLines = records.filter(record => countLines(record) === maxLineCount)
  return maxBy(recordsWithMostLines, record => sumBy(getVisibleFields(fields, record), field => countCharacters(field, record)))!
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
    if (hasOptions && getVisibleFields(form.fields, longestRecord).includes(field)) {
      const possibleRecords = [longestRecord, ...copyRecordForEachOption(form, longestRecord, field)]
      longestRecord = findLongestRecord(form.fields, possibleRecords)
    }
  }
  return longestRecord
}

/**
 * Returns the choices with which the form probably needs the most space. With other choices, the form can be a little
 * taller, because the estimate doesn't know which lines wrap.
 *
 * `includeCycleFields` also tries the options of "cycle" fields. It is false while the text size is calculated, because
 * the text shouldn't become smaller for a field that appears only after such a choice.
 */
export function findTallestFormState<R extends object>(
  form: Form<R>,
  includeCycleFields = false,
): { record: R, modeSettings?: TrainingModeSettings, questions?: QuestionProperties } {
  const record = selectLongestOptions(form, form.createRecord(), includeCycleFields)
  const questions = form.questions?.(record)
  if (!questions)
    return { record }

  const isFromService = isServiceMode(form.mode)
  const modeForm = createTrainingModeForm(questions, isFromService)
  const settingsOfEachMode = questions.modes.map((mode) => {
    const initialSettings = { ...createFallbackModeSettings(isFromService), mode }
    return selectLongestOptions(modeForm, initialSettings, includeCycleFields)
  })
  const modeSettings = maxBy(settingsOfEachMode, settings => getVisibleFields(modeForm.fields, settings).length)!
  // The selected mode must be the first in the list, because the mode panel can select the first mode when it opens.
  const modes = uniq([modeSettings.mode, ...questions.modes])
  return { record, modeSettings, questions: { ...questions, modes } }
}
