/** Pictures of 数字乐园, the four games with abacus numbers. Each game has its own landscape. */
import type { Drawing } from '../shared/drawing'
import { drawGameTile, drawGameTitle, drawTextButton, iconButtons, lifeIcon, readAloudButtons } from '../shared/gameControls'
import { clipToPath, fillPath, getRectanglePath, joinElements, placeAt } from '../shared/svg'
import { createTextureAtlas } from '../shared/textureAtlas'
import { ferrisWheel, ferriswheelPictures, wheelCabin, wheelStand } from './ferriswheel'
import { drawHeroElephant, drawMonster, findfriendPictures } from './findfriend'
import { mazePictures, mazePreview } from './maze'
import { parkBackground } from './park'
import { drawMotherDinosaur, drawWholeEgg, eggNest, shootingGamesPictures } from './shootingGames'

/**
 * Builds the table of this folder's pictures, keyed by output path. Pictures from the game modules
 * are spread in first, then the title, buttons and game tiles are packed into one atlas. Tiles
 * reuse the games' own figures, scaled down and clipped to a rounded square with a strip of
 * ground. The wheel below gets eight upright cabins, 45° apart: `i = 0` gives (0, -360) at the
 * top, `i = 2` gives (360, 0) on the right.
 */
const ferrisWheelWithCabins = joinElements(
  placeAt(0, 0, 1, wheelStand),
  ferrisWheel,
  ...Array.from({ length: 8 }, (_, i) => placeAt(360 * Math.sin(i * Math.PI / 4), -360 * Math.cos(i * Math.PI / 4), 1, wheelCabin)),
)

/** Draws the picture on a game's tile: figures from the game on coloured ground. */
const drawTileScene = (groundColour: string, picture: string) => clipToPath(getRectanglePath(-151, -151, 302, 302, 28), joinElements(fillPath(getRectanglePath(-166, 70, 332, 90), groundColour), picture))

/**
 * The parts are merged by key, so a later entry replaces an earlier one with the same path without
 * a warning. In the wheel tile, scale 0.3 turns the cabin radius of 360 into 108, which fits in
 * the scene's half width of 151.
 */
export const videogame: Record<string, Drawing | string> = {
  'videogame/img/home.jpg': parkBackground,
  ...ferriswheelPictures,
  ...findfriendPictures,
  ...shootingGamesPictures,
  ...mazePictures,
  ...createTextureAtlas('videogame/img/a0', {
    ...iconButtons,
    ...readAloudButtons,
    title: drawGameTitle('数字乐园', '#FF8A4C'),
    heart: lifeIcon,
    start: drawTextButton('开始', '#FF8A4C', 340),
    ferriswheel: drawGameTile('摩天轮', '#9FD8F5', drawTileScene('#A9DE86', placeAt(0, -8, 0.3, ferrisWheelWithCabins)), 350, 420),
    findfriend: drawGameTile('小象打怪兽', '#C9B5F7', drawTileScene('#A5DB93', placeAt(-84, 120, 0.33, drawHeroElephant('calm')) + placeAt(68, 128, 0.39, drawMonster('calm'))), 350, 420),
    shooting_games: drawGameTile('恐龙蛋', '#FFE08A', drawTileScene('#A9DE86', placeAt(64, 124, 0.56, drawMotherDinosaur('glad')) + placeAt(-84, 112, 0.62, eggNest + placeAt(0, -120, 1, drawWholeEgg(2)))), 350, 420),
    maze: drawGameTile('迷宫', '#B5E08A', drawTileScene('#A9DE86', mazePreview), 350, 420),
  }),
}
