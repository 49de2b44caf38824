/** URLs of the abacus pictures. Screens use them to preload the pictures. */

/** `path`: below the folder `classroom/`, without the file extension. */
export const getClassroomPictureUrl = (path: string): string => `./pixi/classroom/${path}.png`

/** Returns the pictures that an `Abacus` component needs. */
export const getAbacusPictureUrls = (...beadIcons: string[]): string[] => [...beadIcons, 'point/red_point_1', 'point/red_point'].map(getClassroomPictureUrl)

/** The pictures that an `AbacusBox` component needs until the answer is marked. */
export const answerAbacusPictureUrls = ['zhuzi/zhuzi_ic_nor', 'zhuzi/zhuzi_ic_sel_cyan', 'zhuzi/zhuzi_ic_sel_red', 'point/red_point'].map(getClassroomPictureUrl)
