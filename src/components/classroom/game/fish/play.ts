import type { Sprite } from 'pixi.js'
import type { Game } from '../shared/game'
import type { Fish } from './rules'
import { Graphics } from 'pixi.js'
import { useTimeAndLives } from '@/composables/useTimeAndLives'
import { roomWidth } from '../shared/roomLayout'
import { colourRoom, fishPositions, homeRoom, hookRestPosition, pondRoom, rodTipPosition, shapeRoom } from './rooms'
import { colourNames, createRandomFish, createRandomTextColour, hasTrait, pickWantedTrait, shapeNames } from './rules'

const getFishPicture = ({ shape, colour }: Fish) => `fisherman/img/fish/${shape}_${colour}.png`

export async function startGame(game: Game): Promise<void> {
  await game.loadPictures(game.life, 'fisherman/img/a0.json', homeRoom.background)
  const playGong = () => void game.audio.sound('gong')
  function goBack() {
    playGong()
    game.closeRoom()
  }
  const openLearningRoom = async (learningRoom: typeof colourRoom) => {
    playGong()
    await game.loadPictures(game.createRoomLoadingLifetime(), learningRoom.background)
    game.openRoom(learningRoom, { back: goBack, close: game.closeGame })
  }
  game.openRoom(homeRoom, { colours: () => openLearningRoom(colourRoom), forms: () => openLearningRoom(shapeRoom), play: startFishing, close: game.closeGame })

  async function startFishing() {
    playGong()
    const { room, items } = game.openRoom(pondRoom, {
      back() {
        goBack()
        game.restartMusic()
      },
      close() {
        playGong()
        game.closeGame()
      },
      music: playGong,
    })
    const playAgain = () => {
      game.closeRoom()
      void startFishing()
    }
    const round = useTimeAndLives(room.life, { lives: 3, onEnd: () => game.showResult({ value: 'fail', again: playAgain, menu: goBack }) })

    const fishingLine = room.view.addChild(new Graphics())
    const hook = room.addPicture(game.getPicture('hook'), hookRestPosition.x, hookRestPosition.y)
    hook.anchor.y = 0
    // The line hangs down beside the boat, and bends from there to the hook.
    const drawFishingLine = () => void fishingLine.clear()
      .moveTo(rodTipPosition.x, rodTipPosition.y)
      .bezierCurveTo(957, 202, 955, 300, 953, 370)
      .bezierCurveTo(952, 410, hook.x - 8, hook.y - 30, hook.x, hook.y + 4)
      .stroke({ width: 3, color: 0xFFFFFF })
    const floatHook = () => room.startFloating(hook, 20, 0.7, drawFishingLine)
    floatHook()

    let remainingFish = createRandomFish()
    await game.loadPictures(room.life, ...remainingFish.map(getFishPicture))
    let wantedTrait = pickWantedTrait(remainingFish)
    const word = room.addPicture(game.getPicture(`word_${wantedTrait}`), items.board.sprite.x, items.board.sprite.y - 8)
    word.tint = createRandomTextColour()
    function showNextWord() {
      wantedTrait = pickWantedTrait(remainingFish)
      word.texture = game.getPicture(`word_${wantedTrait}`)
      word.tint = createRandomTextColour()
      room.popIn(word)
    }

    let isBusy = false
    remainingFish.forEach(async (fish, index) => {
      const { x, y } = fishPositions[index]!
      const sprite = room.addPicture(game.getPicture(getFishPicture(fish)), x + roomWidth, y)
      let isSwimming = true
      const target = room.addTapTarget(sprite, `${colourNames[fish.colour]}${shapeNames[fish.shape]}`, async (position) => {
        playGong()
        void room.showSparks(game.getPicture('spark'), position)
        if (isBusy || isSwimming)
          return
        if (!hasTrait(fish, wantedTrait)) {
          round.loseLife()
          ;[items.heart1, items.heart2, items.heart3].forEach((heart, heartIndex) => heart.sprite.visible = heartIndex < round.livesLeft.value)
          // Ignore taps for a moment, so that a double tap on a wrong fish costs only one life.
          isBusy = true
          await room.life.wait(400)
          isBusy = false
          return
        }
        isBusy = true
        target.isDisabled = true
        await catchFish(sprite)
        isBusy = false
        remainingFish = remainingFish.filter(other => other !== fish)
        if (remainingFish.length)
          showNextWord()
        else
          game.showResult({ value: 'victory', again: playAgain, menu: goBack })
      })

      // Move the tap target with the swimming fish. A fish outside the room can't be tapped.
      const updateTapTarget = () => Object.assign(target, { x: sprite.x, isDisabled: sprite.x > roomWidth })
      updateTapTarget()
      const stopUpdating = room.life.runEvery(100, updateTapTarget)
      await room.animate(sprite, { x, duration: 6, ease: 'sine.out' })
      stopUpdating()
      updateTapTarget()
      isSwimming = false
    })

    /** Moves the hook down to a fish, and pulls the fish up. */
    async function catchFish(fish: Sprite) {
      const [x, y] = [fish.x - 20, fish.y - 35]
      hook.rotation = Math.atan2(hook.x - x, y - hook.y)
      await room.animate(hook, { x, y, duration: 1.2, ease: 'power1.out', overwrite: true, onUpdate: drawFishingLine })
      await room.animate(hook, { ...hookRestPosition, duration: 1.2, ease: 'power1.in', onUpdate() {
        drawFishingLine()
        fish.position.set(hook.x, hook.y + 50)
      } })
      hook.rotation = 0
      fish.visible = false
      floatHook()
    }
  }
}
