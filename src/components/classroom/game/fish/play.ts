import type { Sprite } from 'pixi.js'
import type { Game } from '../kit/game'
import type { Fish } from './rules'
import { Graphics } from 'pixi.js'
import { useRound } from '@/composables/useRound'
import { roomWidth } from '../kit/plan'
import { colourRoom, formRoom, homeRoom, hookRest, pondRoom, rodTip, spots } from './rooms'
import { colours, drawFish, drawInk, drawWish, fits, forms } from './rules'

const getFishPicture = ({ form: shape, colour }: Fish) => `fisherman/img/fish/${shape}_${colour}.png`

export async function play(game: Game): Promise<void> {
  await game.load(game.life, 'fisherman/img/a0.json', homeRoom.ground)
  const playGong = () => void game.audio.sound('gong')
  function goBack() {
    playGong()
    game.leave()
  }
  const openLearningRoom = async (learningRoom: typeof colourRoom) => {
    playGong()
    await game.load(game.choice(), learningRoom.ground)
    game.open(learningRoom, { back: goBack, close: game.close })
  }
  game.open(homeRoom, { colours: () => openLearningRoom(colourRoom), forms: () => openLearningRoom(formRoom), play: startFishing, close: game.close })

  async function startFishing() {
    playGong()
    const { room, things } = game.open(pondRoom, {
      back() {
        goBack()
        game.beginMusic()
      },
      close() {
        playGong()
        game.close()
      },
      music: playGong,
    })
    const playAgain = () => {
      game.leave()
      void startFishing()
    }
    const round = useRound(room.life, { lives: 3, over: () => game.finish({ value: 'fail', again: playAgain, menu: goBack }) })

    const fishingLine = room.view.addChild(new Graphics())
    const hook = room.show(game.picture('hook'), hookRest.x, hookRest.y)
    hook.anchor.y = 0
    // The line hangs down beside the boat, and bends from there to the hook.
    const drawFishingLine = () => void fishingLine.clear()
      .moveTo(rodTip.x, rodTip.y)
      .bezierCurveTo(957, 202, 955, 300, 953, 370)
      .bezierCurveTo(952, 410, hook.x - 8, hook.y - 30, hook.x, hook.y + 4)
      .stroke({ width: 3, color: 0xFFFFFF })
    const floatHook = () => room.float(hook, 20, 0.7, drawFishingLine)
    floatHook()

    let remainingFish = drawFish()
    await game.load(room.life, ...remainingFish.map(getFishPicture))
    let wantedTrait = drawWish(remainingFish)
    const word = room.show(game.picture(`word_${wantedTrait}`), things.board.sprite.x, things.board.sprite.y - 8)
    word.tint = drawInk()
    function showNextWord() {
      wantedTrait = drawWish(remainingFish)
      word.texture = game.picture(`word_${wantedTrait}`)
      word.tint = drawInk()
      room.appear(word)
    }

    let isBusy = false
    remainingFish.forEach(async (fish, index) => {
      const { x, y } = spots[index]!
      const sprite = room.show(game.picture(getFishPicture(fish)), x + roomWidth, y)
      let isSwimming = true
      const target = room.touch(sprite, `${colours[fish.colour]}${forms[fish.form]}`, async (position) => {
        playGong()
        void room.burst(game.picture('spark'), position)
        if (isBusy || isSwimming)
          return
        if (!fits(fish, wantedTrait)) {
          round.loseLife()
          ;[things.heart1, things.heart2, things.heart3].forEach((heart, heartIndex) => heart.sprite.visible = heartIndex < round.livesLeft.value)
          // Ignore taps for a moment, so that a double tap on a wrong fish costs only one life.
          isBusy = true
          await room.life.wait(400)
          isBusy = false
          return
        }
        isBusy = true
        target.off = true
        await catchFish(sprite)
        isBusy = false
        remainingFish = remainingFish.filter(other => other !== fish)
        if (remainingFish.length)
          showNextWord()
        else
          game.finish({ value: 'victory', again: playAgain, menu: goBack })
      })

      // Move the tap target with the swimming fish. A fish outside the room can't be tapped.
      const updateTapTarget = () => Object.assign(target, { x: sprite.x, off: sprite.x > roomWidth })
      updateTapTarget()
      const stopUpdating = room.life.every(100, updateTapTarget)
      await room.move(sprite, { x, duration: 6, ease: 'sine.out' })
      stopUpdating()
      updateTapTarget()
      isSwimming = false
    })

    /** Moves the hook down to a fish, and pulls the fish up. */
    async function catchFish(fish: Sprite) {
      const [x, y] = [fish.x - 20, fish.y - 35]
      hook.rotation = Math.atan2(hook.x - x, y - hook.y)
      await room.move(hook, { x, y, duration: 1.2, ease: 'power1.out', overwrite: true, onUpdate: drawFishingLine })
      await room.move(hook, { ...hookRest, duration: 1.2, ease: 'power1.in', onUpdate() {
        drawFishingLine()
        fish.position.set(hook.x, hook.y + 50)
      } })
      hook.rotation = 0
      fish.visible = false
      floatHook()
    }
  }
}
