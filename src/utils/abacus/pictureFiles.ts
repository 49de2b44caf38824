/** The files of the abacuses made of pictures, for whoever fetches them before they are shown. */
export const classroomPicture = (name: string) => `./pixi/classroom/${name}.png`

/** Of an abacus that shows a number. */
export const beadFiles = (...beadIcons: string[]) => [...beadIcons, 'point/red_point_1', 'point/red_point'].map(classroomPicture)

/** Of an abacus on which a number is set. */
export const answerFiles = ['zhuzi/zhuzi_ic_nor', 'zhuzi/zhuzi_ic_sel_cyan', 'zhuzi/zhuzi_ic_sel_red', 'point/red_point'].map(classroomPicture)
