/**
 * Forms for drills with several question types (题型). Each question type has its own settings, and a card on the set-up
 * screen. To add a question type, write a `QuestionType` object and add it to the list of the drill, for example in
 * `plminusV2/index.ts`.
 */
import type { DrillRecord } from './addKeyToFieldPaths'
import type { FieldPath, Fields } from './fieldTypes'
import type { MultiModeForm, QuestionProperties } from './formTypes'
import type { QuestionRequest, QuestionTypeCallName } from '@/config/service/generationCalls'
import { mapValues } from 'es-toolkit'
import { generationCalls } from '@/config/service/generationCalls'
import { resetSettingsForMultiplicationOrDivision } from './adaptModeSettings'
import { addKeyToFieldPaths } from './addKeyToFieldPaths'
import { createOptionsFromLabels } from './options'

export interface QuestionType<Choices extends object> {
  /** Shown on the card and in titles. Don't change an existing name, because stored tasks contain it. */
  name: string
  createChoices: () => Choices
  fields: Fields<Choices>
  /** Corrects choices that conflict with the choice that the user has just made. */
  adjustChoices?: (choices: Choices, changed: FieldPath<Choices>, previousValue: unknown) => void
  /** Returns an error message if no questions can be made. The message says what the user can change. */
  findError?: (choices: Choices) => string | false | undefined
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
  /** The properties that the questions of most types have. A question type can override them with `questions`. */
  commonProperties: QuestionProperties
  /** Each question type stores its choices in the record under its own key. */
  questionTypes: List
}

/**
 * A `DrillRecord` with the exact type of all choices. Other editions get this type from `otherEditions.ts`, so a form
 * with question types must not have the type `MultiModeForm<any>`.
 */
export type QuestionTypesRecord<List extends QuestionTypeList> = { calc: string } & { [Key in keyof List]: ReturnType<List[Key]['createChoices']> }

export function createFormWithQuestionTypes<List extends QuestionTypeList>(drill: DrillWithQuestionTypes<List>): MultiModeForm<QuestionTypesRecord<List>>
export function createFormWithQuestionTypes({ mode, title, commonProperties, questionTypes }: DrillWithQuestionTypes<QuestionTypeList>): MultiModeForm<any> {
  const entries = Object.entries(questionTypes)
  const firstEntry = entries[0]!

  /** Creates a record with the default choices of all question types. `calc` is the name of the selected one. */
  const createRecord = (calc: string): DrillRecord => ({ calc, ...mapValues(questionTypes, questionType => questionType.createChoices()) })

  /** Returns the selected question type and its choices. */
  function getSelected(record: DrillRecord): [questionType: QuestionType<any>, choices: any] {
    const [key, questionType] = entries.find(([, { name }]) => name === record.calc) ?? firstEntry
    return [questionType, record[key]]
  }

  return {
    mode,
    title,
    createRecord: () => createRecord(firstEntry[1].name),
    fields: createFields(questionTypes),
    adjustChoices: (record, changed, previousValue) => {
      if (changed === 'calc') {
        Object.assign(record, createRecord(record.calc))
        return
      }
      // The changed field belongs to the selected question type, because only its fields are visible. The path begins
      // with the key of the question type, for example "decimal.mindigits".
      const changedChoice = changed.slice(changed.indexOf('.') + 1)
      const [questionType, choices] = getSelected(record)
      questionType.adjustChoices?.(choices, changedChoice, previousValue)
    },
    questions: (record) => {
      const [questionType, choices] = getSelected(record)
      return { ...commonProperties, ...questionType.questions?.(choices) }
    },
    adaptModeSettings: (modeSettings, record, changed) => {
      const isNewQuestionType = changed === undefined || changed === 'calc'
      const [{ isStaggered }] = getSelected(record)
      if (isNewQuestionType && commonProperties.kind === 'whole')
        resetSettingsForMultiplicationOrDivision(modeSettings, isStaggered)
    },
    findError: (record) => {
      const [questionType, choices] = getSelected(record)
      return questionType.findError?.(choices) || undefined
    },
    params: (record, { numberOfQuestion }) => {
      const [questionType, choices] = getSelected(record)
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

/** Creates a card for each question type, and shows only the fields of the selected question type. */
function createFields(questionTypes: QuestionTypeList): Fields<DrillRecord> {
  const namesOnCards = Object.values(questionTypes).filter(({ isHidden }) => !isHidden).map(({ name }) => name)
  const fieldGroups = Object.entries(questionTypes).map(([key, { name, fields }]) => ({
    when: ({ calc }: DrillRecord) => calc === name,
    fields: addKeyToFieldPaths(key, fields),
  }))
  return [
    { path: 'calc', kind: 'choice', look: 'cards', options: createOptionsFromLabels(...namesOnCards) },
    ...fieldGroups,
  ]
}
