/**
 * Forms for drills with several question types (题型). Each question type has its own settings, and a card on the set-up
 * screen. To add a question type, write a `QuestionType` object and add it to the list of the drill.
 */
import type { FieldPath, Fields, MultiModeForm, QuestionProperties, TextConversion } from './form'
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
      const [key, ...path] = changed.split('.')
      questionTypes[key]?.correctChoices?.(record[key], path.join('.'), previousValue)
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

/** These functions of a text field don't get the record as their parameter. All other functions of a field do. */
const textFunctions: Record<keyof TextConversion, true> = { clean: true, read: true, show: true }

/** Converts the fields of a question type to fields of the whole record, which stores its choices under `key`. */
function nestFields(key: string, fields: Fields<any>): Fields<any> {
  const nestProperty = (value: unknown, property: string) => {
    if (typeof value !== 'function' || property in textFunctions)
      return value
    return (record: any) => value(record[key])
  }
  return fields.map((entry) => {
    const nestedEntry = mapValues(entry, nestProperty) as typeof entry
    if ('fields' in nestedEntry)
      return { ...nestedEntry, fields: nestFields(key, nestedEntry.fields) }
    return { ...nestedEntry, at: `${key}.${nestedEntry.at}` }
  })
}
