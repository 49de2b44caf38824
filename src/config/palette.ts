/**
 * Colours of the application. Styles use them as CSS variables: `chosenEdge` becomes `--chosen-edge`. Code that draws
 * pictures or on a canvas imports this object.
 */
export const palette = {
  paper: '#FFFEEC',
  ink: '#5A2420',
  inkOnWhite: '#2D2C2E',
  night: '#293241',

  /** Colours of selected items and main buttons: background, highlight, border and shadow. */
  chosen: '#FFD400',
  chosenLight: '#FFE14D',
  chosenEdge: '#F2B600',
  chosenShade: '#D99A00',

  /** Controls that trigger an action. */
  acts: '#FF9A2E',
  right: '#27CD4C',
  wrong: '#FF4A36',
  notYet: '#979797',
  /** Darker green and red: readable as text on white, and as the background of white text. */
  rightDeep: '#117A35',
  wrongDeep: '#CC301C',
  /** Placeholder text in input fields. This grey is dark enough to be readable on white. */
  hint: '#6F6F6F',
  /** Borders and dividing lines on white. */
  line: '#DBDBDB',
  link: '#2763DA',
  sky: '#4A9DF0',
} as const
