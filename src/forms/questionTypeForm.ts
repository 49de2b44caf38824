/**
 * Forms for drills with several question types (题型). Each question type has its own settings, and a card on the set-up
 * screen. To add a question type, write a `QuestionType` object and add it to the list of the drill.
 */
import type { Field, FieldPath, Fields, MultiModeForm, QuestionProperties } from './form'
import type { QuestionRequest, QuestionTypeCallName } from '@/config/service/generationCalls'
import { mapValues } from 'es-toolkit'
import { generationCalls } from '@/config/service/generationCalls'
import { resetSettingsForMultiplicationOrDivision } from './adaptModeSettings'
import { createOptionsFromLabels } from './options'

export interface QuestionType<Choices extends object> {
  /** Shown on the card and in titles. Don't change an existing name, because stored tasks contain it. */
  name: string
  initial: () => Choices
  fields: Fields<Choices>
  /** Corrects choices that conflict with the choice that the user has just made. */
  correctChoices?: (choices: Choices, changed: FieldPath<Choices>, previousValue: unknown) => void
  /** Returns an error message if no questions can be made. The message says what the user can change. */
  refusal?: (choices: Choices) => string | false | undefined
  /** Returns the request for the question service. */
  request: (choices: Choices) => QuestionRequest<QuestionTypeCallName>
  /** Returns the properties in which these questions differ from the drill's other question types. */
  questions?: (choices: Choices) => Partial<QuestionProperties>
  /** The questions have staggered rows (错位). The name of the question type is read aloud before the rows. */
  isStaggered?: true
  /** The child sees no written equation, so the result screen shows no equation either. */
  hasNoWrittenEquation?: true
  /** The question type has no card, but stored tasks can still use it. */
  isHidden?: boolean
}

type QuestionTypeList = Record<string, QuestionType<any>>

interface DrillWithQuestionTypes<List> extends Pick<MultiModeForm<any>, 'mode' | 'title'> {
  /** The properties that the questions of most types have. */
  commonProperties: QuestionProperties
  questionTypes: List
}

/** `calc` is the name of the selected question type. Each question type stores its choices under its own key. */
export type QuestionTypesRecord<List extends QuestionTypeList> = { calc: string } & { [Name in keyof List]: ReturnType<List[Name]['initial']> }

export function createFormWithQuestionTypes<List extends QuestionTypeList>(drill: DrillWithQuestionTypes<List>): MultiModeForm<QuestionTypesRecord<List>>
export function createFormWithQuestionTypes({ mode, title, commonProperties, questionTypes }: DrillWithQuestionTypes<QuestionTypeList>): MultiModeForm<any> {
  const entries = Object.entries(questionTypes)
  const [firstEntry] = entries
  const namesOnCards = entries.filter(([, { isHidden }]) => !isHidden).map(([, { name }]) => name)

  const createRecord = (calc: string) => ({ calc, ...mapValues(questionTypes, questionType => questionType.initial()) })

  function getSelected(record: Record<string, any>) {
    const [key, questionType] = entries.find(([, { name }]) => name === record.calc) ?? firstEntry
    return { questionType, choices: record[key] }
  }

  return {
    mode,
    title,
    initial: () => createRecord(firstEntry[1].name),
    fields: [
      { at: 'calc', kind: 'choice', look: 'cards', options: createOptionsFromLabels(...namesOnCards) },
      ...entries.map(([key, { name, fields }]) => ({
        when: ({ calc }: { calc: string }) => calc === name,
        fields: nestFields(key, fields),
      })),
    ],
    correctChoices: (record, changed, previousValue) => {
      if (changed === 'calc') {
        Object.assign(record, createRecord(record.calc))
        return
      }
      // `changed` begins with the key of the question type, for example "decimal.mindigits".
      const [key, ...pathInChoices] = changed.split('.')
      questionTypes[key]?.correctChoices?.(record[key], pathInChoices.join('.'), previousValue)
    },
    questions: (record) => {
      const { questionType, choices } = getSelected(record)
      return { ...commonProperties, ...questionType.questions?.(choices) }
    },
    arrange: (modeSettings, record, changed = 'calc') => {
      if (commonProperties.kind === 'whole' && changed === 'calc')
        resetSettingsForMultiplicationOrDivision(modeSettings, getSelected(record).questionType.isStaggered)
    },
    refusal: (record) => {
      const { questionType, choices } = getSelected(record)
      return questionType.refusal?.(choices) || undefined
    },
    params: (record, { numberOfQuestion }) => {
      const { questionType, choices } = getSelected(record)
      const { apiName, body } = questionType.request(choices)
      const countProperty = generationCalls[apiName].count
      return {
        calsName: questionType.name,
        apiName,
        // `params` contains the whole record, because the form of a stored task is restored from it.
        apiParams: { [countProperty]: numberOfQuestion, params: record, ...body },
      }
    },
  }
}

/** Converts the fields of a question type to fields of the whole record, which stores its choices under `key`. */
function nestFields(key: string, fields: Fields<any>): Fields<any> {
  return fields.map(entry => 'fields' in entry
    ? { when: nestGetter(key, entry.when), fields: nestFields(key, entry.fields) }
    : nestField(key, entry))
}

function nestField(key: string, field: Field<any>): Field<any> {
  const nestedField = { ...mapValues(field, value => nestGetter(key, value)), at: `${key}.${field.at}` } as Field<any>
  if (field.kind !== 'text')
    return nestedField
  // These functions are called with a text or a value, not with the record.
  const { clean, read, show } = field
  return { ...nestedField, clean, read, show } as Field<any>
}

/** Converts a function that is called with the choices to a function of the whole record. Other values don't change. */
function nestGetter<Value>(key: string, valueOrGetter: Value): Value {
  if (typeof valueOrGetter !== 'function')
    return valueOrGetter
  return ((record: Record<string, unknown>) => valueOrGetter(record[key])) as Value
}
