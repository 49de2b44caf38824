/** Addresses of the application's audio files, by clip name. */

/** Returns the address of each clip. `names` are separated by spaces. */
function listFiles(folder: string, extension: string, names: string): Record<string, string> {
  return Object.fromEntries(names.split(' ').map(name => [name, `./pixi/${folder}/${name}.${extension}`]))
}

/** Effects and spoken words. They are preloaded in this order, so the most important come first. */
export const effectFiles: Record<string, string> = {
  'button': './pixi/gamesound/chaaa.mp3',
  ...listFiles('gamesound', 'mp3', 'chaaa fail'),
  ...listFiles('gamesound', 'wav', 'win wing'),
  ...listFiles('sound', 'mp3', 'dududoo 0 1 2 3 4 5 6 7 8 9'),
  '十': './pixi/sound/10.mp3',
  '百': './pixi/sound/100.mp3',
  '千': './pixi/sound/1000.mp3',
  '万': './pixi/sound/10000.mp3',
  '亿': './pixi/sound/100000000.mp3',
  '+': './pixi/sound/jia.mp3',
  '-': './pixi/sound/jian.mp3',
  'x': './pixi/sound/chengyi.mp3',
  '÷': './pixi/sound/chuyi.mp3',
  '答案等于': './pixi/sound/daandengyu.mp3',
  '答案等于-快': './pixi/sound/daandengyu-quick.mp3',
  '写答案': './pixi/sound/xiedaan.mp3',
  '答': './pixi/sound/da.mp3',
  '案': './pixi/sound/an.mp3',
  '等': './pixi/sound/deng.mp3',
  '于': './pixi/sound/yu.mp3',
  '写': './pixi/sound/xie.mp3',
  '请': './pixi/sound/qing.mp3',
  '第': './pixi/sound/di.mp3',
  '题': './pixi/sound/ti.mp3',
  'timekeepend': './pixi/sound/jishijieshu.mp3',
  ...listFiles('gamesound', 'mp3', 'gong yes no wudong fail2 fail3 fail4 burii'),
  ...listFiles('flop/sound', 'mp3', 'cat chicken crocodile dog duck frog monkey mouse pig rabbit snake tortoise'),
  ...listFiles('sound', 'mp3', 'test'),
}

/** Background music. Not preloaded, because one decoded file needs more memory than all effects. */
export const musicFiles = listFiles('gamesound', 'mp3', 'game_bgm1 game_bgm2 game_bgm3 game_bgm4 game_bgm5 game_bgm6')
