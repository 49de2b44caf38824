/**
 * Forms for drills with several question types (题型). Each question type has its own settings, and a card on the set-up
 * screen. To add a question type, write a `QuestionType` object and add it to the list of the drill.
 */
import type { FieldPath, Fields, MultiModeForm, QuestionProperties } from './form'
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
  const initial = (calc = entries[0][1].name) => ({ calc, ...mapValues(questionTypes, questionType => questionType.initial()) })

  function getSelected(record: Record<string, any>) {
    const [key, questionType] = entries.find(([, { name }]) => name === record.calc) ?? entries[0]
    return { questionType, choices: record[key] }
  }

  return {
    mode,
    title,
    initial: () => initial(),
    fields: [
      { at: 'calc', kind: 'choice', look: 'cards', options: createOptionsFromLabels(...entries.flatMap(([, { name, isHidden }]) => isHidden ? [] : name)) },
      ...entries.map(([key, questionType]) => ({ when: ({ calc }: { calc: string }) => calc === questionType.name, fields: nestFields(key, questionType.fields) })),
    ],
    correctChoices: (record, changed, previousValue) => {
      if (changed === 'calc')
        return void Object.assign(record, initial(record.calc))
      const [key = '', ...path] = changed.split('.')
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
      // `params` contains the whole record, because the form of a stored task is restored from it.
      return { calsName: questionType.name, apiName, apiParams: { [generationCalls[apiName].count]: numberOfQuestion, params: record, ...body } }
    },
  }
}

/** These functions of a text field don't get the record as their parameter. All other functions of a field do. */
const textFunctions = ['clean', 'read', 'show']

/** Converts the fields of a question type to fields of the whole record, which stores its choices under `key`. */
function nestFields(key: string, fields: Fields<any>): Fields<any> {
  return fields.map((entry) => {
    const nestedEntry = mapValues(entry, (value: unknown, property) => typeof value === 'function' && !textFunctions.includes(property) ? (record: any) => value(record[key]) : value) as typeof entry
    return 'fields' in nestedEntry ? { ...nestedEntry, fields: nestFields(key, nestedEntry.fields) } : { ...nestedEntry, at: `${key}.${nestedEntry.at}` }
  })
}
