/**
 * Forms for drills with several question families (题型). Each family has its own settings and a card on the set-up
 * screen. To add a family, write a `QuestionFamily` object and add it to the list of the drill.
 */
import type { FieldPath, Fields, MultiModeForm, QuestionProperties } from './form'
import type { FamilyCallName, GenerationRequest } from '@/config/service/generationCalls'
import { mapValues } from 'es-toolkit'
import { generationCalls } from '@/config/service/generationCalls'
import { prepareModesForMultiplicationOrDivision } from './adaptModeSettings'
import { createOptionsFromLabels } from './options'

export interface QuestionFamily<Choices extends object> {
  /** Shown on the card and in titles. Don't change an existing name, because stored tasks contain it. */
  name: string
  initial: () => Choices
  fields: Fields<Choices>
  /** Corrects choices that conflict with the choice that the user has just made. */
  correctChoices?: (choices: Choices, changed: FieldPath<Choices>, previousValue: unknown) => void
  /** Returns an error message if no questions can be made. The message says what the user can change. */
  refusal?: (choices: Choices) => string | false | undefined
  /** Returns the request for the question service. */
  request: (choices: Choices) => GenerationRequest<FamilyCallName>
  /** Returns the question properties in which this family differs from the other families of the drill. */
  questions?: (choices: Choices) => Partial<QuestionProperties>
  /** The questions have staggered rows (错位). The name of the family is read aloud before the rows. */
  isStaggered?: true
  /** The child sees no written equation, so the result screen shows no equation either. */
  hasNoWrittenEquation?: true
  /** The family has no card, but stored tasks can still use it. */
  isHidden?: boolean
}

type Families = Record<string, QuestionFamily<any>>

interface FamilyDrill<List> extends Pick<MultiModeForm<any>, 'mode' | 'title'> {
  /** The properties that the questions of most families have. */
  common: QuestionProperties
  families: List
}

/** `calc` is the name of the selected family. Each family stores its choices under its own key. */
type FamilyRecord<List extends Families> = { calc: string } & { [Name in keyof List]: ReturnType<List[Name]['initial']> }

export function createFamilyForm<List extends Families>(drill: FamilyDrill<List>): MultiModeForm<FamilyRecord<List>>
export function createFamilyForm({ mode, title, common, families }: FamilyDrill<Families>): MultiModeForm<any> {
  const familyEntries = Object.entries(families)
  const initial = (calc = familyEntries[0][1].name) => ({ calc, ...mapValues(families, family => family.initial()) })

  function getSelectedFamily(record: Record<string, any>) {
    const [key, family] = familyEntries.find(([, { name }]) => name === record.calc) ?? familyEntries[0]
    return { family, choices: record[key] }
  }

  return {
    mode,
    title,
    initial: () => initial(),
    fields: [
      { at: 'calc', kind: 'choice', look: 'cards', options: createOptionsFromLabels(...familyEntries.flatMap(([, { name, isHidden }]) => isHidden ? [] : name)) },
      ...familyEntries.map(([key, family]) => ({ when: ({ calc }: { calc: string }) => calc === family.name, fields: nestFields(key, family.fields) })),
    ],
    correctChoices: (record, changed, previousValue) => {
      if (changed === 'calc')
        return void Object.assign(record, initial(record.calc))
      const [key = '', ...path] = changed.split('.')
      families[key]?.correctChoices?.(record[key], path.join('.'), previousValue)
    },
    questions: (record) => {
      const { family, choices } = getSelectedFamily(record)
      return { ...common, ...family.questions?.(choices) }
    },
    arrange: (modeSettings, record, changed = 'calc') => {
      if (common.kind === 'whole' && changed === 'calc')
        prepareModesForMultiplicationOrDivision(modeSettings, getSelectedFamily(record).family.isStaggered)
    },
    refusal: (record) => {
      const { family, choices } = getSelectedFamily(record)
      return family.refusal?.(choices) || undefined
    },
    params: (record, { numberOfQuestion }) => {
      const { family, choices } = getSelectedFamily(record)
      const { apiName, body } = family.request(choices)
      // `params` contains the whole record, because the form of a stored task is restored from it.
      return { calsName: family.name, apiName, apiParams: { [generationCalls[apiName].count]: numberOfQuestion, params: record, ...body } }
    },
  }
}

/** These functions of a text field don't get the record as their parameter. All other functions of a field do. */
const textFunctions = ['clean', 'read', 'show']

/** Converts the fields of a family to fields of the whole record, which stores the family's choices under `key`. */
function nestFields(key: string, fields: Fields<any>): Fields<any> {
  return fields.map((entry) => {
    const nestedEntry = mapValues(entry, (value: unknown, property) => typeof value === 'function' && !textFunctions.includes(property) ? (record: any) => value(record[key]) : value) as typeof entry
    return 'fields' in nestedEntry ? { ...nestedEntry, fields: nestFields(key, nestedEntry.fields) } : { ...nestedEntry, at: `${key}.${nestedEntry.at}` }
  })
}
