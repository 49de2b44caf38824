/**
 * Plays the games without a browser, like a child who follows what the canvas shows. The browser tests can't read the
 * canvas.
 */
import type { Sprite } from 'pixi.js'
import type { VNode } from 'vue'
import type { TapTarget } from './shared/room'
import type { CanvasStage } from '@/composables/canvasStage'
import { minBy } from 'es-toolkit'
import { createPinia, setActivePinia } from 'pinia'
import { Container, Texture, TextureSource } from 'pixi.js'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { renderToString } from 'vue/server-renderer'
import { Lifetime } from '@/utils/lifetime'
import { createSeededRandom, setRandomSource } from '@/utils/random'
import { questionsByType } from './findlaw/rules'
import { games } from './index'
import { Game } from './shared/game'
import { getBestTime } from './shop/bestTimes'
import { createSpokenBeadPhrases, createSpokenNumberPhrases } from './videogame/rules'

const playSound = vi.hoisted(() => vi.fn(async (_soundOrTexts: string | string[], _rate?: number) => true))
const stopSound = vi.hoisted(() => vi.fn())
vi.mock('@/utils/audios', () => ({ AudioCtrl: { getAC: () => ({ load: async () => true, sound: playSound, stopSound, pauseMusic() {}, playMusic() {} }) } }))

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

// Animations jump to their middle, if the game follows them step by step, and then to their end.
vi.mock('gsap', () => ({ gsap: {
  globalTimeline: { pause() {}, resume() {} },
  killTweensOf() {},
  to(object: Record<string, number>, { duration, delay = 0, repeat: _repeat, yoyo, onUpdate, onComplete, ease: _ease, overwrite: _overwrite, paused: _paused, ...values }: gsap.TweenVars) {
    const milliseconds = 1000 * (Number(duration) + Number(delay))
    const timers = [setTimeout(() => {
      if (!yoyo)
        Object.assign(object, values)
      onUpdate?.()
      onComplete?.()
    }, milliseconds)]
    if (onUpdate && !yoyo) {
      timers.push(setTimeout(() => {
        for (const [name, value] of Object.entries(values))
          object[name] = (object[name]! + value) / 2
        onUpdate()
      }, milliseconds / 2))
    }
    return { kill: () => timers.forEach(clearTimeout), paused() {} }
  },
} }))

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  setRandomSource(createSeededRandom(9))
})
afterEach(() => {
  setRandomSource()
  vi.useRealTimers()
})

/** Returns the text that an object on the canvas shows, or the name of its picture. */
const getContent = (object: Container) => (object as { text?: string }).text ?? (object as Sprite).texture?.label ?? ''

const passTime = (seconds: number) => vi.advanceTimersByTimeAsync(1000 * seconds)

/** Opens a game, and returns what a child can see and do. */
async function openGame(gameId: string) {
  const life = new Lifetime()
  const root = new Container()
  const game = new Game({ root } as CanvasStage, life, () => life.end())
  const pictures = new Map<string, Texture>()
  Object.assign(game.files, {
    loadPictures: async () => {},
    loadSounds: async () => {},
    findPictureNames: (prefix: string) => Array.from({ length: 8 }, (_, index) => prefix + index),
    getOutline: () => [[0, 0], [100, 100]],
    getPicture(name: string) {
      const picture = pictures.get(name) ?? new Texture({ source: new TextureSource({ width: 100, height: 100 }), label: name })
      pictures.set(name, picture)
      return picture
    },
  })
  const { startGame } = await games.find(({ id }) => id === gameId)!.load()
  await startGame(game)

  const getRoom = () => game.rooms.at(-1)!
  const getOverlay = () => getRoom().overlay({}, {} as never) as VNode
  const getVisibleObjects = (view: Container = root): Container[] =>
    view.visible && view.alpha && view.scale.x ? [view, ...view.children.flatMap(child => getVisibleObjects(child))] : []
  /** Returns all visible texts and pictures that match, in the order in which they were added. */
  const findObjects = (content: RegExp) => getVisibleObjects().filter(object => content.test(getContent(object)))
  const findPictures = (name: RegExp) => findObjects(name).filter((object): object is Sprite => 'texture' in object)

  function getDistance(target: TapTarget, object: Container) {
    const { x, y } = getRoom().view.toLocal({ x: 0, y: 0 }, object)
    return Math.hypot(target.x - x, target.y - y)
  }
  async function tapTarget(isWanted: (target: TapTarget) => boolean) {
    const target = getRoom().targets.find(target => isWanted(target) && !target.isDisabled)
    if (!target)
      expect.fail('The child can\'t tap this')
    target.onTap(target)
    await passTime(0.5)
  }
  return {
    getRoom,
    /** Returns the props of the component above the canvas. */
    getOverlayProps: () => getOverlay().props!,
    /** Returns the HTML of the component above the canvas. */
    renderOverlay: () => renderToString(getOverlay()),
    getResult: () => game.result.value?.value,
    getResultMessage: () => game.result.value?.message,
    async closeResult(choice: 'again' | 'menu') {
      const continueGame = game.result.value![choice]
      game.result.value = undefined
      continueGame()
      await passTime(0.5)
    },
    findObjects,
    findPictures,
    findPictureNames: (name: RegExp) => findPictures(name).map(getContent),
    findTexts: (text: RegExp) => findObjects(text).map(getContent),
    async tap(...labels: string[]) {
      for (const label of labels)
        await tapTarget(target => target.label === label)
    },
    tapPicture: (picture: Container) => tapTarget(target => getDistance(target, picture) < 1),
    /** Taps what is closest to an object, for example the egg above a number. */
    tapBeside(object: Container) {
      const closestTarget = minBy(getRoom().targets, target => getDistance(target, object))
      return tapTarget(target => target === closestTarget)
    },
  }
}

it.each(games)('$title can be closed in its menu', async ({ id }) => {
  const { tap, findPictures } = await openGame(id)
  expect(findPictures(/./)).not.toEqual([])
  await tap('关闭')
  expect(findPictures(/./)).toEqual([])
})

it('钓鱼 shows the colour or shape of the fish that the child must catch, and the remaining hearts', async () => {
  const { tap, tapPicture, findPictures, findPictureNames, getResult, closeResult } = await openGame('fish')
  for (const [button, picture] of [['认识颜色', 'colours'], ['认识图形', 'forms']] as const) {
    await tap(button)
    expect(findPictureNames(/img\/(?:colours|forms)/)).toEqual([`fisherman/img/${picture}.jpg`])
    await tap('返回')
  }
  await tap('开始游戏')
  await passTime(7)
  const findFish = (isWanted: boolean) => {
    const wantedTrait = findPictureNames(/^word_/)[0]!.replace('word_', '')
    return findPictures(/fish\//).find(({ texture }) => texture.label!.split(/[/_.]/).includes(wantedTrait) === isWanted)!
  }
  await tapPicture(findFish(false))
  for (let caughtCount = 0; caughtCount < 10; caughtCount++) {
    expect([getResult(), findPictures(/fish\//).length]).toEqual([undefined, 10 - caughtCount])
    const fish = findFish(true)
    const { y } = fish
    await tapPicture(fish)
    await passTime(1.5)
    // The hook is pulling the fish out of the water.
    expect(fish.y).toBeLessThan(y)
    await passTime(1.5)
  }
  expect(getResult()).toBe('victory')
  expect(playSound).toHaveBeenLastCalledWith('win')
  expect(findPictures(/^heart$/)).toHaveLength(2)

  await closeResult('again')
  await passTime(7)
  for (let remainingHearts = 3; remainingHearts > 0; remainingHearts--) {
    expect([getResult(), findPictures(/^heart$/).length]).toEqual([undefined, remainingHearts])
    await tapPicture(findFish(false))
  }
  expect(getResult()).toBe('fail')
  expect(playSound).toHaveBeenLastCalledWith('fail2')
  await closeResult('menu')
  await tap('开始游戏')
})

it('记忆超市 shows a shopping list with the products that the child must buy, and keeps the best time', async () => {
  const { tap, tapPicture, findObjects, findPictures, findPictureNames, findTexts, getRoom, getResult, getResultMessage, closeResult } = await openGame('shop')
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
    for (const [index, product] of products.entries()) {
      const pictureInBasket = findPictures(new RegExp(product)).at(-1)!
      const countBesidePicture = minBy(findObjects(/^\d+$/), ({ x, y }) => Math.hypot(x - pictureInBasket.x, y - pictureInBasket.y))!
      expect(getContent(countBesidePicture)).toBe(String(counts[index]))
    }
    await passTime(seconds - (Date.now() - startTime) / 1000)
    expect(getRoom().getTimerText()).toContain(`计时器：${seconds}.`)
    await tap('确定')
    expect(getResult()).toBe('victory')
    expect(getResultMessage()).toContain(`最快用时 ${bestTime}.`)
    await closeResult('again')
  }
  await tap('返回')
  expect(findTexts(/无记录|^30\.\d\ds$/)).toEqual(['无记录', '无记录', expect.stringMatching(/^30/)])
})

it('记忆超市 shows what is in the basket, and after a mistake the shopping list', async () => {
  const { tap, tapPicture, findPictures, findPictureNames, findTexts, getOverlayProps, getResult, closeResult } = await openGame('shop')
  await tap('初级')
  const wantedProducts = findPictureNames(/^shop\/.*png/)
  expect(wantedProducts).toHaveLength(4)
  await tap('确定')
  await passTime(1)
  const productOnShelf = findPictures(/^shop\/.*png/)[0]!
  await tapPicture(productOnShelf)
  await tapPicture(productOnShelf)
  await tapPicture(findPictures(/^less$/)[0]!)
  expect(findTexts(/^[1-9]$/)).toEqual(['1'])
  await tap('重选')
  expect(findTexts(/^[1-9]$/)).toEqual([])
  await tap('确定')
  expect(getResult()).toBe('fail')
  expect(getBestTime('primary')).toBeUndefined()
  const shownProducts = [...getOverlayProps().shoppingList.keys()]
  expect(shownProducts.map(product => `shop/${product}.png`)).toEqual(wantedProducts)
  await closeResult('menu')
  await tap('初级')
})

it('找珍珠 shows the pearl, hides it, and moves its shell to the place where the child finds it', async () => {
  const { tap, tapPicture, findPictures, findPictureNames, getResult, closeResult } = await openGame('lollipop')
  await tap('开始游戏', '第12关')
  for (const result of ['victory', 'fail']) {
    await passTime(1)
    const pearlShell = findPictures(/^pearl$/)[0]!
    await passTime(1)
    expect(findPictures(/^closed$/)).toHaveLength(9)
    const pearlPositions = new Set<string>()
    for (let seconds = 0; seconds < 20; seconds++) {
      await passTime(1)
      pearlPositions.add(`${pearlShell.x} ${pearlShell.y}`)
    }
    expect(pearlPositions.size).toBeGreaterThan(2)
    await tapPicture(findPictures(/^closed$/).find(shell => (shell === pearlShell) === (result === 'victory'))!)
    expect(findPictureNames(/^(?:pearl|empty)$/)).toEqual([result === 'victory' ? 'pearl' : 'empty'])
    await passTime(2)
    expect(getResult()).toBe(result)
    await closeResult(result === 'victory' ? 'again' : 'menu')
  }
  await tap('第1关')
})

it('舒尔特方格 shows each number of the table at the place where the child must tap it', async () => {
  const { tap, tapPicture, findPictures, getRoom, getResult, closeResult } = await openGame('schulte')
  await tap('音乐', '25个数')
  expect(findPictures(/^silence$/)).toHaveLength(1)
  await passTime(64)
  await tapPicture(findPictures(/^number25$/)[0]!)
  expect(playSound).toHaveBeenLastCalledWith('no')
  for (let number = 1; number <= 25; number++) {
    expect(getResult()).toBeUndefined()
    await tapPicture(findPictures(new RegExp(`^number${number}$`))[0]!)
    // Numbers that are found become pale.
    expect(findPictures(/^number/).filter(({ alpha }) => alpha < 1)).toHaveLength(number)
  }
  expect(getResult()).toBe('victory')
  // One minute and five seconds, and half a second for each tap. The time stops with the last tap.
  await passTime(10)
  expect(getRoom().getTimerText()).toBe('01:17')
  await closeResult('menu')
  await tap('16个数')
  await passTime(1)
  expect(findPictures(/^number/)).toHaveLength(16)
})

it.each([
  ['初级', /circular.*one.*circular.*two/, 'again', '开始'],
  ['中级', /(?:square|triangle|trapezoid|pentagon|hexagona)_/, 'menu', '开始游戏'],
  ['高级', /card_.*fruits_/, 'menu', '开始游戏'],
] as const)('图形编码 shows the pairs of pictures that the child must find in level %s', async (level, typicalNames, choice, nextButton) => {
  const { tap, tapPicture, findPictures, findPictureNames, getResult, closeResult } = await openGame('graphicscode')
  await tap('开始游戏', level)
  await passTime(1)
  const pictureNames = findPictureNames(/img\/graphicscode/)
  expect(pictureNames).toHaveLength(10)
  expect(pictureNames.join()).toMatch(typicalNames)
  await tap('开始')
  await passTime(1)
  for (const [index, name] of pictureNames.entries()) {
    expect(getResult()).toBeUndefined()
    const picture = findPictures(new RegExp(name))[0]!
    await tapPicture(picture)
    const isFirstOfPair = index % 2 === 0
    expect(findPictures(/^halo$/).map(({ x, y }) => [x, y])).toEqual(isFirstOfPair ? [[picture.x, picture.y]] : [])
  }
  expect(findPictures(/img\/graphicscode/)).toHaveLength(0)
  expect(getResult()).toBe('victory')
  await closeResult(choice)
  await tap(nextButton)
})

it.each([
  ['数字', 'numbers'],
  ['图形', 'graphics'],
  ['图案', 'image'],
] as const)('找规律 with %s shows a row with a blank, and moves the right option there', async (label, questionType) => {
  const { tap, tapPicture, findObjects, getResult, closeResult } = await openGame('findlaw')
  await tap(label)
  const findEntries = () => findObjects(/^(?:\?|blank|\d.*|.*card_.*)$/).map(object => ({
    view: object.parent!,
    name: getContent(object).replace('blank', '?').replace(/^.*card_|\.png$/g, ''),
  }))

  /** Taps all wrong options and then the right one. Returns the right option and the blank. */
  async function answerQuestion() {
    await passTime(1)
    const entries = findEntries()
    const entryNames = entries.map(({ name }) => name).join(' ')
    const { row, blankIndex } = questionsByType[questionType].find((question) => {
      const rowWithBlank = question.row.map((entry, index) => index === question.blankIndex ? '?' : entry)
      return entryNames.startsWith(rowWithBlank.join(' '))
    })!
    const options = entries.slice(row.length)
    const rightOption = options.find(({ name }) => name === row[blankIndex])!.view
    for (const { view } of options.filter(({ view }) => view !== rightOption)) {
      await tapPicture(view)
      expect(playSound).toHaveBeenLastCalledWith('fail2')
    }
    await tapPicture(rightOption)
    expect(playSound).toHaveBeenLastCalledWith('yes')
    await passTime(2)
    return [rightOption, entries[blankIndex]!.view]
  }
  await answerQuestion()
  await answerQuestion()
  expect(getResult()).toBeUndefined()
  const [rightOption, blank] = await answerQuestion()
  expect(getResult()).toBe('victory')
  expect(rightOption).toMatchObject({ x: blank!.x, y: blank!.y })
  await closeResult('again')
  await passTime(1)
  expect(findEntries().filter(({ name }) => name === '?')).toHaveLength(1)
  await tap('返回', '数字')
})

it.each([
  ['摩天轮', createSpokenBeadPhrases],
  ['小象打怪兽', createSpokenNumberPhrases],
])('%s reads the number aloud, and again when the child taps the loudspeaker', async (miniGame, createSpokenPhrases) => {
  const { tap, getOverlayProps } = await openGame('videogame')
  await tap(miniGame)
  const settings = Object.assign(getOverlayProps().settings, { speed: 1.5 })
  playSound.mockClear()
  await tap('开始', '再听一遍')
  const phrases = createSpokenPhrases(getOverlayProps().question.answer, settings)
  expect(playSound.mock.calls).toEqual([...phrases, ...phrases].map(phrase => [[phrase], 1.5]))
})

it('数字乐园 stops reading a question aloud when the next question or the result appears', async () => {
  const { tap, getOverlayProps, getResult } = await openGame('videogame')
  await tap('摩天轮')
  const speechThatNeverEnds = new Promise<boolean>(() => {})
  playSound.mockReturnValueOnce(speechThatNeverEnds)
  await tap('开始')
  await tap(getOverlayProps().question.answer)
  await passTime(12)
  expect(stopSound).toHaveBeenCalledOnce()

  playSound.mockReturnValueOnce(speechThatNeverEnds)
  await tap('再听一遍')
  const { answer, choices } = getOverlayProps().question
  for (let wrongCount = 0; wrongCount < 3; wrongCount++) {
    await tap(choices.find((choice: string) => choice !== answer))
    await passTime(12)
  }
  expect(getResult()).toBe('fail')
  expect(stopSound).toHaveBeenCalledTimes(2)
})

/** Returns the numbers on the abacuses in an HTML text. */
function readAbacuses(html: string): string[] {
  const readRod = (rod: string) => {
    const [heavenBead, ...earthBeads] = Array.from(rod.matchAll(/class="(unseen )?bead"/g), ([, isHidden]) => isHidden ? 0 : 1)
    return 5 * heavenBead! + earthBeads.filter(Boolean).length
  }
  return html.split('class="abacus"').slice(1).map(abacus => abacus.split('class="bead-rod').slice(1).map(readRod).join(''))
}

it.each([
  ['摩天轮', createSpokenBeadPhrases],
  ['小象打怪兽', createSpokenNumberPhrases],
  ['恐龙蛋'],
  ['迷宫'],
])('%s is won with 11 right answers, and lost with three wrong ones', async (miniGame, createSpokenPhrases?) => {
  const { tap, tapBeside, getOverlayProps, renderOverlay, findObjects, findPictures, findTexts, getResult, closeResult } = await openGame('videogame')
  await tap(miniGame)
  const settings = Object.assign(getOverlayProps().settings, { min: 5, max: 5 })
  await tap('开始')

  /** Returns the number that the child sees or hears. */
  function findWantedNumber(html: string, choices: string[]) {
    if (!createSpokenPhrases)
      return />(\d{5})</.exec(html)?.[1] ?? readAbacuses(html)[0]
    const heardPhrases = playSound.mock.calls.flatMap(([texts]) => Array.isArray(texts) ? texts : [])
    return choices.find(choice => heardPhrases.join().endsWith(createSpokenPhrases(choice, settings).join()))
  }

  async function answer(isRight: boolean) {
    const html = await renderOverlay()
    const numbersOnCanvas = findObjects(/^\d{5}$/)
    // The child taps a number on the canvas, or an abacus above the canvas.
    const choices = numbersOnCanvas.length ? numbersOnCanvas.map(getContent) : readAbacuses(html)
    const wantedNumber = findWantedNumber(html, choices)
    const choice = choices.findIndex(number => (number === wantedNumber) === isRight)
    if (numbersOnCanvas.length)
      await tapBeside(numbersOnCanvas[choice]!)
    else
      getOverlayProps().onChoose(choice)

    let reactions = ''
    // The animations of the mini-games have different lengths.
    for (const seconds of [1.2, 5.3, 5.5]) {
      await passTime(seconds)
      reactions += findTexts(/Happy$|Hit$|Cry$|Laugh$/)
    }
    expect(reactions).toMatch(isRight ? /Happy|Hit/ : /Cry|Laugh/)
    const sounds = playSound.mock.calls.map(([sound]) => sound).filter(sound => typeof sound === 'string')
    expect(sounds.at(-1) === 'fail').toBe(!isRight)
  }

  await answer(false)
  for (let rightCount = 0; rightCount < 11; rightCount++) {
    expect(getResult()).toBeUndefined()
    await answer(true)
  }
  expect(findPictures(/^heart$/)).toHaveLength(2)
  // The monster has no health left.
  expect(findTexts(/^[1-9].*%$/)).toEqual([])
  expect(getResult()).toBe('victory')
  await closeResult('again')
  for (let wrongCount = 0; wrongCount < 3; wrongCount++) {
    expect(getResult()).toBeUndefined()
    await answer(false)
  }
  // In the maze, the boxes that the child has opened are empty.
  expect(findPictures(/^lollipop$/).length).toBeLessThan(4)
  expect(getResult()).toBe('fail')
  await closeResult('menu')
  await tap('开始')
})

it('恐龙蛋 breaks the tapped egg, and 迷宫 leads the elephant to the tapped abacus', async () => {
  const { tap, tapPicture, getRoom, getOverlayProps, renderOverlay, findPictures } = await openGame('videogame')
  const [eggTile] = findPictures(/^shooting_games$/)
  // The tile is larger while the mouse is over it.
  getRoom().targets.find(({ label }) => label === '恐龙蛋')!.onHover(true)
  await tap('恐龙蛋', '开始')
  const [firstEgg, secondEgg, thirdEgg, fourthEgg] = findPictures(/^egg/)
  await tapPicture(secondEgg!)
  expect(findPictures(/^egg/)).toEqual([firstEgg, thirdEgg, fourthEgg])

  await tap('返回', '关闭')
  // The mouse has left the tile while other rooms covered it, so the tile has its normal size again.
  expect(eggTile!.scale.x).toBe(1)
  await tap('迷宫', '开始')
  const secondAbacus = (await renderOverlay()).split('<button')[2]!
  const [abacusX, abacusY, abacusWidth] = Array.from(secondAbacus.matchAll(/--(?:x|y|width):(\d+)/g), ([, number]) => Number(number))
  getOverlayProps().onChoose(1)
  await passTime(7)
  const elephant = findPictures(/^elephant/)[0]!
  expect(Math.abs(elephant.y - abacusY!)).toBeLessThan(80)
  // The abacus is to the right of the elephant and doesn't cover it.
  expect(abacusX! - abacusWidth! / 2).toBeGreaterThan(elephant.x)
})

it.each([
  ['图片', 'picture', /card_[a-z]+\.png/],
  ['文字', 'word', /_words/],
  ['声音', 'sound', /card_sound/],
])('翻翻乐 with %s shows or says what is on each card, and is lost when the time is over', async (secondFace, button, facePicture) => {
  const { tap, tapPicture, findPictures, getRoom, getResult, closeResult } = await openGame('flop')
  await tap(secondFace)
  // The other two buttons are darker.
  expect(findPictures(/^(?:picture|word|sound)$/).filter(({ tint }) => tint === 0xFFFFFF).map(getContent)).toEqual([button])
  await tap('中级')
  await passTime(1)
  const cards = findPictures(/card.png$/)
  expect(cards).toHaveLength(18)

  let hasSecondFace = false
  /** Turns a card, and returns the name of its animal. */
  async function turnCard(card: Sprite) {
    await tapPicture(card)
    expect(findPictures(/card_/)).toContain(card)
    hasSecondFace ||= facePicture.test(card.texture.label!)
    const faceName = /card_([a-z]+)/.exec(card.texture.label!)![1]!
    return faceName === 'sound' ? String(playSound.mock.lastCall![0]) : faceName
  }
  const cardsByAnimal = new Map<string, Sprite[]>()
  for (const [index, card] of cards.entries()) {
    const animal = await turnCard(card)
    const isFirstCard = index % 2 === 0
    if (isFirstCard) {
      // Another tap on the same card says the name again, and doesn't count as a pair.
      playSound.mockClear()
      expect(await turnCard(card)).toBe(animal)
    }
    await passTime(1)
    cardsByAnimal.set(animal, [...cardsByAnimal.get(animal) ?? [], card])
  }
  expect(cardsByAnimal.size).toBe(9)
  // Cards that are different are face down again.
  expect(findPictures(/card_/)).toEqual([])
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
  await closeResult('menu')
  await tap('高级')
  await passTime(1)
  expect(findPictures(/card.png$/)).toHaveLength(24)
})

it('找不同 shows the selected scene twice, and lets the child tap each difference where it is shown', async () => {
  const { tap, tapPicture, findPictures, findPictureNames, getResult, closeResult } = await openGame('magicmirror')
  await tap('中级，5处不同', '第2张图')
  expect(findPictureNames(/^count_|_origin/)).toEqual(['count_intermediate', ...Array.from({ length: 2 }, () => 'magicmirror/gamescene/scene_1_origin.jpg')])
  for (let remaining = 5; remaining > 0; remaining--) {
    expect([getResult(), findPictures(/_place/).length]).toEqual([undefined, remaining])
    const difference = findPictures(/_place/)[0]!
    await tapPicture(difference)
    expect(findPictures(/^found$/).at(-1)).toMatchObject({ x: difference.x, y: difference.y })
  }
  expect(getResult()).toBe('victory')
  await closeResult('menu')
  await tap('初级，3处不同')
})
