/**
 * The colours of the product. Styles read them as variables (`chosenEdge` is `--chosen-edge`), pictures and canvases
 * from here.
 */
export const palette = {
  paper: '#FFFEEC',
  ink: '#5A2420',
  inkOnWhite: '#2D2C2E',
  night: '#293241',

  /** The accent: what is chosen, with the light on it, its edge and the shade below it. */
  chosen: '#FFD400',
  chosenLight: '#FFE14D',
  chosenEdge: '#F2B600',
  chosenShade: '#D99A00',

  acts: '#FF9A2E',
  right: '#27CD4C',
  wrong: '#FF4A36',
  notYet: '#979797',
  /** Right and wrong, dark enough for words on white, and for white words on them. */
  rightDeep: '#117A35',
  wrongDeep: '#CC301C',
  /** What a field asks for: grey, and still read on white by weak eyes. */
  hint: '#6F6F6F',
  /** Edges and rules on white. */
  line: '#DBDBDB',
  link: '#2763DA',
  sky: '#4A9DF0',
} as const
