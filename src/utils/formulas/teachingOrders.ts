/** The eight teaching orders from which questions are made. */
import type { Complement, FormulaGroup, FormulaRule } from './rules'
import { carryRules, complementRules, directRules } from './families'

const [t90100, b90100] = [carryRules('t90100'), carryRules('b90100')]
/** A carry that runs on over a 9, or a borrow over a 0, is taught last and may not slip in before. */
const excluding = (rules: FormulaRule[]) => rules.map(rule => ({ ...rule, excludedFormulas: rule.cfg?.symbol === 1 ? t90100 : b90100 }))

function complementSet(family: Complement, wording: number) {
  const rules = complementRules(family, wording)
  return family === 't5' || family === 'b5' ? rules : excluding(rules)
}

const groupNames: Record<Complement, [own: string, variant: string]> = {
  t5: ['5的组合', '满五加'],
  b5: ['5的分解', '破五减'],
  t10: ['10的组合', '进位加'],
  b10: ['10的分解', '退位减'],
  t69: ['6~9的组合', '破五进位加'],
  b69: ['6~9的分解', '满五退位减'],
}

const directGroup: FormulaGroup = { name: '直加直减', formulas: directRules() }

const carryGroups: FormulaGroup[] = [
  { name: '40进50', formulas: excluding(carryRules('t4050')) },
  { name: '50退40', formulas: excluding(carryRules('b4050')) },
  { name: '90进100', formulas: t90100 },
  { name: '100退90', formulas: b90100 },
]

const additionsFirst: Complement[] = ['t5', 't10', 't69', 'b5', 'b10', 'b69']
const inPairs: Complement[] = ['t5', 'b5', 't10', 'b10', 't69', 'b69']

const order = (groups: FormulaGroup[]) => [directGroup, ...groups, ...carryGroups]

function worded(sequence: Complement[], wording: number) {
  return order(sequence.map(family => ({ name: groupNames[family][wording ? 1 : 0], formulas: complementSet(family, wording) })))
}

const part = (name: string, family: Complement, from = 0, to?: number): FormulaGroup => ({ name, formulas: complementSet(family, 0).slice(from, to) })
const fromLargest = (name: string, family: Complement): FormulaGroup => ({ name, formulas: complementSet(family, 0).reverse() })

export const formulasOrder: FormulaGroup[][] = [
  worded(additionsFirst, 0),
  worded(inPairs, 0),
  worded(inPairs, 1),
  worded(additionsFirst, 1),
  worded(inPairs, 2),
  worded(additionsFirst, 2),
  order([
    fromLargest('好朋友', 't10'),
    fromLargest('坏朋友', 'b10'),
    fromLargest('好兄弟', 't5'),
    fromLargest('坏兄弟', 'b5'),
    part('好邻居', 't69'),
    part('坏邻居', 'b69'),
  ]),
  order([
    part('5的组合', 't5'),
    part('10的组合(+1~+5)', 't10', 0, 5),
    part('5的分解', 'b5'),
    part('10的分解(-1~-5)', 'b10', 0, 5),
    part('10的组合(+6~+9)', 't10', 5),
    part('6~9的组合', 't69'),
    part('10的分解(-6~-9)', 'b10', 5),
    part('6~9的分解', 'b69'),
  ]),
]
