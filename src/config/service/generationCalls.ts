/**
 * The 25 operations that make question sets. Each is a POST below "/student/" or "/teacher/",
 * and its reply carries the questions under the second name.
 */
export const generationCalls = {
  levelIssueSetApi: ['addSubtract/rankLevel', 'process'],
  leveRankDanApi: ['addSubtract/rankDan', 'process'],
  levelBeadOrdinaryApi: ['addSubtract/beadOrdinary', 'process'],
  levelBeadExpertApi: ['addSubtract/beadExpert', 'process'],

  comprehensiveApi: ['addSubtract/comprehensive', 'process'],
  smallTrainingApi: ['addSubtract/smallTraining', 'process'],
  easyWrongMixApi: ['addSubtract/easyWrongMix', 'process'],
  easyMixBeadsApi: ['addSubtract/easyMixBeads', 'process'],
  increaseSpeedApi: ['addSubtract/increaseSpeed', 'process'],
  fixedLoopApi: ['addSubtract/fixedLoop', 'process'],
  formulasApi: ['addSubtract/algorithm', 'process'],

  jiujiuFormulaApi: ['testMultiplication/jiujiuFormula', 'list'],
  dislocationAddApi: ['testMultiplication/dislocationAdd', 'list'],
  oneMultipliTwoApi: ['testMultiplication/oneMultipliTwo', 'list'],
  placeMultipliApi: ['testMultiplication/placeMultipli', 'list'],
  synthesisMultipliApi: ['testMultiplication/synthesisMultipli', 'list'],
  behindMultipliApi: ['testMultiplication/behindMultipli', 'list'],

  jiujiuFillGapApi: ['division/generate_questions', 'topic'],
  fillInRemainderApi: ['division/fill_in_remainder', 'topic'],
  appraiserApi: ['division/generate_appraiser', 'topic'],
  dislocationMinusApi: ['division/dislocation_subtraction', 'top_ic'],
  oneDigitDivisionApi: ['division/one_digit_division', 'top_ic'],
  multiDigitDivisionApi: ['division/multi_digit_division', 'top_ic'],
  remainderDivisionApi: ['division/remainder_division', 'top_ic'],
  divisionQuestionsApi: ['division/generate_division_questions', 'top_ic'],
} as const

export type GenerationCall = keyof typeof generationCalls
