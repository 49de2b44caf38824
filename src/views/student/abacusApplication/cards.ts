/** Every drill and tool of the menu: its route, which also names its picture, and the module by which the service allows it. */
const modules = {
  ltjj: '例题讲解',
  plminCalc: '加减算',
  multiDivisCalc: '乘除算',
  levelSpecial: '级别专项',
  expertSpecial: '能手专项',
  levelIdentify: '等级鉴定',
  expertIdentify: '能手鉴定',
  dsjj: '定数加减',
  dbz: '打百子',
  yxllk: '影像连连看',
  abacus: '算盘',
  sz: '时钟',
  twins: '一脑双算',
  formulasV2: '口诀训练',
  plminusV2: '加减综合',
  multidrillV2: '乘法训练',
  dividedrillV2: '除法训练',
  leveldrillV2: '级别训练',
}

export const cards = Object.entries(modules).map(([route, label]) => ({ route, label }))
