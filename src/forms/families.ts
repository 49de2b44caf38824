/**
 * Drills whose questions come in families, one card each. A family is one object that says all about itself; whoever
 * wants a new one writes it and adds it to its drill's list. It knows its own choices only: they stand in the drill's
 * record under the name that the family has in that list.
 */
import type { Fields, OpenForm, Path, Questions } from './form'
import type { FamilyCall, Request } from '@/config/service/generationCalls'
import { mapValues } from 'es-toolkit'
import { generationCalls } from '@/config/service/generationCalls'
import { arrangeWhole } from './arrange'
import { named } from './options'

export interface Family<Choices extends object> {
  /** On its card and in the titles of its drills. Stored tasks know it by this name, so it stays. */
  name: string
  initial: () => Choices
  fields: Fields<Choices>
  /** Keeps the choices sound after one of them was changed. */
  settle?: (choices: Choices, changed: Path<Choices>, before: unknown) => void
  /** Why no question can be made, and what helps. */
  refusal?: (choices: Choices) => string | false | undefined
  /** What the question service is asked. */
  request: (choices: Choices) => Request<FamilyCall>
  /** Where its questions are unlike the others of its drill. */
  questions?: (choices: Choices) => Partial<Questions>
  /** Its questions are rows that stand one below the other, each a place further. They are read aloud row by row, after the family's name. */
  staggered?: true
  /** A child has seen no equation that a result could show again. */
  unwritten?: true
  /** Known to older tasks, but not on offer. */
  hidden?: boolean
}

type Families = Record<string, Family<any>>

interface Drill<List> extends Pick<OpenForm<any>, 'mode' | 'title'> {
  /** What most of its questions are like. */
  common: Questions
  families: List
}

/** The name of the chosen family, and the choices of each. */
type Chosen<List extends Families> = { calc: string } & { [Name in keyof List]: ReturnType<List[Name]['initial']> }

export function familyForm<List extends Families>(drill: Drill<List>): OpenForm<Chosen<List>>
export function familyForm({ mode, title, common, families }: Drill<Families>): OpenForm<any> {
  const list = Object.entries(families)
  const initial = (calc = list[0][1].name) => ({ calc, ...mapValues(families, family => family.initial()) })

  function chosen(record: Record<string, any>) {
    const [name, family] = list.find(([, { name }]) => name === record.calc) ?? list[0]
    return { family, choices: record[name] }
  }

  return {
    mode,
    title,
    initial: () => initial(),
    fields: [
      { at: 'calc', kind: 'choice', look: 'cards', options: named(...list.flatMap(([, { name, hidden }]) => hidden ? [] : name)) },
      ...list.map(([name, family]) => ({ when: ({ calc }: { calc: string }) => calc === family.name, fields: within(name, family.fields) })),
    ],
    settle: (record, changed, before) => {
      if (changed === 'calc')
        return void Object.assign(record, initial(record.calc))
      const [name = '', ...at] = changed.split('.')
      families[name]?.settle?.(record[name], at.join('.'), before)
    },
    questions: (record) => {
      const { family, choices } = chosen(record)
      return { ...common, ...family.questions?.(choices) }
    },
    arrange: (asking, record, changed = 'calc') => {
      if (common.kind === 'whole' && changed === 'calc')
        arrangeWhole(asking, chosen(record).family.staggered)
    },
    refusal: (record) => {
      const { family, choices } = chosen(record)
      return family.refusal?.(choices) || undefined
    },
    params: (record, { numberOfQuestion }) => {
      const { family, choices } = chosen(record)
      const { apiName, body } = family.request(choices)
      // With the whole record beside it: a homework row restores itself from that.
      return { calsName: family.name, apiName, apiParams: { [generationCalls[apiName].count]: numberOfQuestion, params: record, ...body } }
    },
  }
}

/** These read the text that is typed; all other functions of a field read the record. */
const ofText = ['clean', 'read', 'show']

/** The fields of a family as fields of the whole record, where its choices stand under `name`. */
function within(name: string, fields: Fields<any>): Fields<any> {
  return fields.map((entry) => {
    const placed = mapValues(entry, (value: unknown, key) => typeof value === 'function' && !ofText.includes(key) ? (record: any) => value(record[name]) : value) as typeof entry
    return 'fields' in placed ? { ...placed, fields: within(name, placed.fields) } : { ...placed, at: `${name}.${placed.at}` }
  })
}
