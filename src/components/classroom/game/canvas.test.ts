/** Plays games without a browser, as a child who only knows what the canvas shows. Browser tests can't read the canvas. */
import type { Container, Sprite } from 'pixi.js'
import type { VNode } from 'vue'
import type { TapTarget } from './shared/room'
import type { CanvasStage } from '@/composables/canvasStage'
import { createPinia, setActivePinia } from 'pinia'
import { Texture, TextureSource } from 'pixi.js'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { stubBrowserGlobals } from '@/testing/renderComponent'
import { Lifetime } from '@/utils/lifetime'
import { createSeededRandom, setRandomSource } from '@/utils/random'
import { connectUser } from '@/utils/userSettings'
import { games } from './index'
import { Game } from './shared/game'

const playSound = vi.hoisted(() => vi.fn(async (_name: string) => true))
vi.mock('@/utils/audios', () => ({ AudioCtrl: { getAC: () => ({ load: async () => true, sound: playSound, stopSound() {} }) } }))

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
  stubBrowserGlobals()
  vi.useFakeTimers()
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

it('shows the colour or shape of the fish that the child must catch, and the remaining hearts', async () => {
  const { tap, tapPicture, findPictures, findPictureNames, getResult, closeResult } = await openGame('fish')
  await tap('开始游戏')
  await passTime(7)
  const findFish = (isWanted: boolean) => {
    const wantedTrait = findPictureNames(/^word_/)[0]!.replace('word_', '')
    return findPictures(/fish\//).find(({ texture }) => texture.label!.split(/[/_.]/).includes(wantedTrait) === isWanted)!
  }
  await tapPicture(findFish(false))
  for (let caughtCount = 0; caughtCount < 10; caughtCount++) {
    expect(getResult()).toBeUndefined()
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

it('shows a shopping list with the products that the child must buy, and keeps the best time', async () => {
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
    await passTime(seconds - (Date.now() - startTime) / 1000)
    await tap('确定')
    expect(getResult()).toBe('victory')
    expect(getResultMessage()).toContain(`最快用时 ${bestTime}.`)
    await closeResult('again')
  }
  await tap('返回')
  expect(findTexts(/无记录|^30\.\d\ds$/)).toEqual(['无记录', '无记录', expect.stringMatching(/^30/)])
})

it('shows the pearl, hides it, and moves its shell to the place where the child finds it', async () => {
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

it('shows each number of the table at the place where the child must tap it', async () => {
  const { tap, tapPicture, findPictures, getRoom, getResult } = await openGame('schulte')
  await tap('25个数')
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

it.each(['初级', '中级', '高级'])('shows the pairs of pictures that the child must find in level %s', async (level) => {
  const { tap, tapPicture, findPictures, findPictureNames, getResult } = await openGame('graphicscode')
  await tap('开始游戏', level)
  await passTime(1)
  const pictureNames = findPictureNames(/img\/graphicscode/)
  expect(pictureNames).toHaveLength(10)
  await tap('开始')
  for (const name of pictureNames) {
    expect(getResult()).toBeUndefined()
    await tapPicture(findPictures(new RegExp(name))[0]!)
  }
  expect(getResult()).toBe('victory')
})

it('shows a row of animals with a blank, and the options for it', async () => {
  const { tap, tapPicture, findPictures, getResult } = await openGame('findlaw')
  await tap('图案')
  for (let question = 0; question < 3; question++) {
    expect(getResult()).toBeUndefined()
    const entries = findPictures(/card_|^blank$/)
    const blankIndex = entries.findIndex(({ texture }) => texture.label === 'blank')
    // The row shows the same five animals twice. The options follow after the row.
    const missingAnimal = entries[(blankIndex + 5) % 10]!.texture
    await tapPicture(entries.findLast(({ texture }) => texture === missingAnimal)!)
    await passTime(2)
  }
  expect(getResult()).toBe('victory')
})

it.each(['摩天轮', '小象打怪兽', '恐龙蛋', '迷宫'])('is won with 11 right answers and lost with three wrong answers: %s', async (miniGame) => {
  const { tap, getRoom, findPictures, getResult, closeResult } = await openGame('videogame')
  await tap(miniGame, '开始')
  async function answer(isRight: boolean) {
    const { question, onChoose } = (getRoom().overlay({}, {} as never) as VNode).props!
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

it.each(['图片', '文字', '声音'])('shows or says what is on each card, and ends the game when the time is over: %s', async (secondFace) => {
  const { tap, tapPicture, findPictures, getRoom, getResult, closeResult } = await openGame('flop')
  await tap(secondFace, '中级')
  await passTime(1)
  const cards = findPictures(/card.png$/)
  expect(cards).toHaveLength(18)

  /** Turns a card, and returns the name of its animal. */
  async function turnCard(card: Sprite) {
    await tapPicture(card)
    const faceName = /card_([a-z]+)/.exec(card.texture.label!)![1]!
    return faceName === 'sound' ? playSound.mock.lastCall![0] : faceName
  }
  const positionsByAnimal = new Map<string, Sprite[]>()
  for (const card of cards) {
    const animal = await turnCard(card)
    await passTime(1)
    positionsByAnimal.set(animal, [...positionsByAnimal.get(animal) ?? [], card])
  }
  expect(positionsByAnimal.size).toBe(9)
  expect(getResult()).toBeUndefined()
  for (const pair of positionsByAnimal.values()) {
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
