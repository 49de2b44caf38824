/**
 * Plays the games without a browser, like a child who follows what the canvas shows. The browser tests can't read the
 * canvas.
 */
import type { Container, Sprite } from 'pixi.js'
import type { VNode } from 'vue'
import type { TapTarget } from './shared/room'
import type { CanvasStage } from '@/composables/canvasStage'
import { createPinia, setActivePinia } from 'pinia'
import { Texture, TextureSource } from 'pixi.js'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { Lifetime } from '@/utils/lifetime'
import { createSeededRandom, setRandomSource } from '@/utils/random'
import { connectUser } from '@/utils/userSettings'
import { games } from './index'
import { Game } from './shared/game'
import { createSpokenBeadPhrases, createSpokenNumberPhrases } from './videogame/rules'

const playSound = vi.hoisted(() => vi.fn(async (_soundOrTexts: string | string[]) => true))
vi.mock('@/utils/audios', () => ({ AudioCtrl: { getAC: () => ({ load: async () => true, sound: playSound, stopSound() {}, pauseMusic() {}, playMusic() {} }) } }))

// Pictures can only be loaded in a browser.
vi.mock('@/utils/preload', () => ({ preloadPictures() {}, waitForPictures: async () => {} }))

// The form fields in this panel need a browser.
vi.mock('./videogame/SettingsPanel.vue', () => ({ default: {} }))

// Texts are measured with a real canvas.
vi.mock('./shared/pageFontText', async () => {
  const { Container } = await import('pixi.js')
  return { getPageFontFamily: () => '', PageFontText: class extends Container {
    text: string
    style = {}
    constructor({ text, x, y }: { text: string, x: number, y: number }) {
      super({ x, y })
      this.text = text
    }
  } }
})

// Animations only reach their end.
vi.mock('gsap', () => ({ gsap: {
  globalTimeline: { pause() {}, resume() {} },
  killTweensOf() {},
  to(object: object, { duration, delay = 0, repeat: _repeat, yoyo, onUpdate, onComplete, ease: _ease, overwrite: _overwrite, paused: _paused, ...values }: gsap.TweenVars) {
    const timer = setTimeout(() => {
      if (!yoyo)
        Object.assign(object, values)
      onUpdate?.()
      onComplete?.()
    }, 1000 * (Number(duration) + Number(delay)))
    return { kill: () => clearTimeout(timer), paused() {} }
  },
} }))

beforeEach(() => {
  vi.useFakeTimers()
  playSound.mockClear()
  setActivePinia(createPinia())
  setRandomSource(createSeededRandom(9))
  connectUser(() => ({ engine: '', serviceRoot: '', user: { read_ten: 0 } }))
})
afterEach(() => {
  setRandomSource()
  vi.useRealTimers()
})

const passTime = (seconds: number) => vi.advanceTimersByTimeAsync(1000 * seconds)

/** Opens a game, and returns what a child can see and do. */
async function openGame(gameId: string) {
  const life = new Lifetime()
  const game = new Game({ root: { addChild() {} } } as unknown as CanvasStage, life, () => life.end())
  const pictures = new Map<string, Texture>()
  Object.assign(game.files, {
    loadPictures: async () => {},
    loadSounds: async () => {},
    getPicture(name: string) {
      const picture = pictures.get(name) ?? new Texture({ source: new TextureSource({ width: 100, height: 100 }), label: name })
      pictures.set(name, picture)
      return picture
    },
  })
  const { startGame } = await games.find(({ id }) => id === gameId)!.load()
  await startGame(game)

  const getRoom = () => game.rooms.at(-1)!
  const getVisibleObjects = (view: Container = getRoom().view): Container[] =>
    view.visible && view.alpha ? [view, ...view.children.flatMap(child => getVisibleObjects(child))] : []
  /** Returns all visible pictures whose names match, in the order in which they were added to the room. */
  const findPictures = (name: RegExp) => getVisibleObjects().filter((object): object is Sprite => name.test((object as Sprite).texture?.label ?? ''))

  async function tapTarget(isWanted: (target: TapTarget) => boolean) {
    const target = getRoom().targets.find(target => isWanted(target) && !target.isDisabled)!
    target.onTap(target)
    await passTime(0.5)
  }
  return {
    getRoom,
    /** Returns the props of the component above the canvas. */
    getOverlayProps: () => (getRoom().overlay({}, {} as never) as VNode).props!,
    getResult: () => game.result.value?.value,
    getResultMessage: () => game.result.value?.message,
    async closeResult(choice: 'again' | 'menu') {
      const continueGame = game.result.value![choice]
      game.result.value = undefined
      continueGame()
      await passTime(0.5)
    },
    findPictures,
    findPictureNames: (name: RegExp) => findPictures(name).map(({ texture }) => texture.label!),
    findTexts: (text: RegExp) => getVisibleObjects().map(object => (object as { text?: string }).text ?? '').filter(shownText => text.test(shownText)),
    async tap(...labels: string[]) {
      for (const label of labels)
        await tapTarget(target => target.label === label)
    },
    tapPicture(picture: Container) {
      const { x, y } = getRoom().view.toLocal({ x: 0, y: 0 }, picture)
      return tapTarget(target => Math.hypot(target.x - x, target.y - y) < 1)
    },
  }
}

it('钓鱼 shows the colour or shape of the fish that the child must catch, and the remaining hearts', async () => {
  const { tap, tapPicture, findPictures, findPictureNames, getResult, closeResult } = await openGame('fish')
  await tap('开始游戏')
  await passTime(7)
  const findFish = (isWanted: boolean) => {
    const wantedTrait = findPictureNames(/^word_/)[0]!.replace('word_', '')
    return findPictures(/fish\//).find(({ texture }) => texture.label!.split(/[/_.]/).includes(wantedTrait) === isWanted)!
  }
  await tapPicture(findFish(false))
  for (let caughtCount = 0; caughtCount < 10; caughtCount++) {
    expect([getResult(), findPictures(/fish\//).length]).toEqual([undefined, 10 - caughtCount])
    await tapPicture(findFish(true))
    await passTime(3)
  }
  expect(getResult()).toBe('victory')
  expect(findPictures(/^heart$/)).toHaveLength(2)

  await closeResult('again')
  await passTime(7)
  for (let remainingHearts = 3; remainingHearts > 0; remainingHearts--) {
    expect([getResult(), findPictures(/^heart$/).length]).toEqual([undefined, remainingHearts])
    await tapPicture(findFish(false))
  }
  expect(getResult()).toBe('fail')
})

it('记忆超市 shows a shopping list with the products that the child must buy, and keeps the best time', async () => {
  const { tap, tapPicture, findPictures, findPictureNames, findTexts, getRoom, getResult, getResultMessage, closeResult } = await openGame('shop')
  await tap('高级')
  for (const [seconds, bestTime] of [[40, 40], [50, 40], [30, 30]] as const) {
    const products = findPictureNames(/^shop\/.*png/)
    const counts = findTexts(/^× /).map(text => Number(text.slice(2)))
    expect(products).toHaveLength(8)
    // The child needs no button: after 30 s, the list disappears by itself.
    await passTime(30)
    expect(getRoom().getTimerText()).toBe('倒计时：0 S')
    await passTime(1.5)

    const startTime = Date.now()
    for (const [index, product] of products.entries()) {
      for (let bought = 0; bought < counts[index]!; bought++)
        await tapPicture(findPictures(new RegExp(product))[0]!)
    }
    expect(findTexts(/^[1-9]$/).sort()).toEqual(counts.map(String).sort())
    await passTime(seconds - (Date.now() - startTime) / 1000)
    await tap('确定')
    expect(getResult()).toBe('victory')
    expect(getResultMessage()).toContain(`最快用时 ${bestTime}.`)
    await closeResult('again')
  }
  await tap('返回')
  expect(findTexts(/无记录|^30\.\d\ds$/)).toEqual(['无记录', '无记录', expect.stringMatching(/^30/)])
})

it('找珍珠 shows the pearl, hides it, and moves its shell to the place where the child finds it', async () => {
  const { tap, tapPicture, findPictures, getResult, closeResult } = await openGame('lollipop')
  await tap('开始游戏', '第12关')
  for (const result of ['victory', 'fail']) {
    const pearlShell = findPictures(/^pearl$/)[0]!
    await passTime(2)
    expect(findPictures(/^closed$/)).toHaveLength(9)
    await passTime(20)
    await tapPicture(findPictures(/^closed$/).find(shell => (shell === pearlShell) === (result === 'victory'))!)
    expect(findPictures(/^pearl$/)).toHaveLength(result === 'victory' ? 1 : 0)
    await passTime(2)
    expect(getResult()).toBe(result)
    await closeResult('again')
  }
})

it('舒尔特方格 shows each number of the table at the place where the child must tap it', async () => {
  const { tap, tapPicture, findPictures, getRoom, getResult } = await openGame('schulte')
  await tap('音乐', '25个数')
  expect(findPictures(/^silence$/)).toHaveLength(1)
  await passTime(64.5)
  for (let number = 1; number <= 25; number++) {
    expect(getResult()).toBeUndefined()
    await tapPicture(findPictures(new RegExp(`^number${number}$`))[0]!)
  }
  expect(getResult()).toBe('victory')
  // One minute and five seconds, and half a second for each tap. The time stops with the last tap.
  await passTime(10)
  expect(getRoom().getTimerText()).toBe('01:17')
})

it.each([
  ['初级', /circular.*one.*circular.*two/],
  ['中级', /(?:square|triangle|trapezoid|pentagon|hexagona)_/],
  ['高级', /card_.*fruits_/],
])('图形编码 shows the pairs of pictures that the child must find in level %s', async (level, typicalNames) => {
  const { tap, tapPicture, findPictures, findPictureNames, getResult } = await openGame('graphicscode')
  await tap('开始游戏', level)
  await passTime(1)
  const pictureNames = findPictureNames(/img\/graphicscode/)
  expect(pictureNames).toHaveLength(10)
  expect(pictureNames.join()).toMatch(typicalNames)
  await tap('开始')
  for (const name of pictureNames) {
    expect(getResult()).toBeUndefined()
    await tapPicture(findPictures(new RegExp(name))[0]!)
  }
  expect(getResult()).toBe('victory')
})

it('找规律 shows a row of animals with a blank, and the options for it', async () => {
  const { tap, tapPicture, findPictures, getResult, closeResult } = await openGame('findlaw')
  await tap('图案')
  for (let question = 0; question < 3; question++) {
    expect(getResult()).toBeUndefined()
    const entries = findPictures(/card_|^blank$/)
    const blankIndex = entries.findIndex(({ texture }) => texture.label === 'blank')
    // The row shows the same five animals twice. The options follow after the row.
    const missingAnimal = entries[(blankIndex + 5) % 10]!.texture
    const options = entries.slice(10)
    await tapPicture(options.find(({ texture }) => texture !== missingAnimal)!)
    await tapPicture(options.find(({ texture }) => texture === missingAnimal)!)
    await passTime(2)
  }
  expect(getResult()).toBe('victory')
  await closeResult('again')
  expect(findPictures(/card_|^blank$/)).toHaveLength(13)
})

it.each([
  ['摩天轮', createSpokenBeadPhrases],
  ['小象打怪兽', createSpokenNumberPhrases],
])('%s reads the number aloud, and again when the child taps the loudspeaker', async (miniGame, createSpokenPhrases) => {
  const { tap, getOverlayProps } = await openGame('videogame')
  await tap(miniGame)
  const { settings } = getOverlayProps()
  playSound.mockClear()
  await tap('开始', '再听一遍')
  const phrases = createSpokenPhrases(getOverlayProps().question.answer, settings)
  expect(playSound.mock.calls.flatMap(([texts]) => texts)).toEqual([...phrases, ...phrases])
})

it.each(['摩天轮', '小象打怪兽', '恐龙蛋', '迷宫'])('%s is won with 11 right answers, and lost with three wrong ones', async (miniGame) => {
  const { tap, getRoom, getOverlayProps, findPictures, getResult, closeResult } = await openGame('videogame')
  await tap(miniGame)
  Object.assign(getOverlayProps().settings, { min: 5, max: 5 })
  await tap('开始')
  async function answer(isRight: boolean) {
    const { question, onChoose } = getOverlayProps()
    expect(question.answer).toHaveLength(5)
    const choice = question.choices.findIndex((number: string) => (number === question.answer) === isRight)
    // The child taps a number on the canvas, or an abacus above the canvas.
    if (getRoom().targets.some(({ label }) => label === question.answer))
      await tap(question.choices[choice])
    else
      onChoose(choice)
    await passTime(12)
  }

  await answer(false)
  for (let rightCount = 0; rightCount < 11; rightCount++) {
    expect(getResult()).toBeUndefined()
    await answer(true)
  }
  expect(findPictures(/^heart$/)).toHaveLength(2)
  expect(getResult()).toBe('victory')
  await closeResult('again')
  for (let wrongCount = 0; wrongCount < 3; wrongCount++) {
    expect(getResult()).toBeUndefined()
    await answer(false)
  }
  expect(getResult()).toBe('fail')
})

it.each([
  ['图片', /card_[a-z]+\.png/],
  ['文字', /_words/],
  ['声音', /card_sound/],
])('翻翻乐 with %s shows or says what is on each card, and is lost when the time is over', async (secondFace, facePicture) => {
  const { tap, tapPicture, findPictures, getRoom, getResult, closeResult } = await openGame('flop')
  await tap(secondFace, '中级')
  await passTime(1)
  const cards = findPictures(/card.png$/)
  expect(cards).toHaveLength(18)

  let hasSecondFace = false
  /** Turns a card, and returns the name of its animal. */
  async function turnCard(card: Sprite) {
    await tapPicture(card)
    hasSecondFace ||= facePicture.test(card.texture.label!)
    const faceName = /card_([a-z]+)/.exec(card.texture.label!)![1]!
    return faceName === 'sound' ? String(playSound.mock.lastCall![0]) : faceName
  }
  const cardsByAnimal = new Map<string, Sprite[]>()
  for (const card of cards) {
    const animal = await turnCard(card)
    await passTime(1)
    cardsByAnimal.set(animal, [...cardsByAnimal.get(animal) ?? [], card])
  }
  expect(cardsByAnimal.size).toBe(9)
  expect(hasSecondFace).toBe(true)
  expect(getResult()).toBeUndefined()
  for (const pair of cardsByAnimal.values()) {
    for (const card of pair.filter(({ alpha }) => alpha)) {
      await turnCard(card)
      await passTime(1)
    }
  }
  expect(getResult()).toBe('victory')

  await closeResult('again')
  await passTime(30)
  expect(getRoom().getTimerText()).toBe('01:00')
  await passTime(60)
  expect(getResult()).toBeUndefined()
  await passTime(1)
  expect(getResult()).toBe('fail')
})
