import type { Sprite } from 'pixi.js'
import type { Game } from '../kit/game'
import type { Fish } from './rules'
import { Graphics } from 'pixi.js'
import { useRound } from '@/composables/useRound'
import { roomWidth } from '../kit/plan'
import { colourRoom, formRoom, homeRoom, hookRest, pondRoom, rodTip, spots } from './rooms'
import { colours, drawFish, drawInk, drawWish, fits, forms } from './rules'

const pathOf = ({ form, colour }: Fish) => `fisherman/img/fish/${form}_${colour}.png`

export async function play(game: Game) {
  await game.load(game.life, 'fisherman/img/a0.json', homeRoom.ground)
  const gong = () => void game.audio.sound('gong')
  function back() {
    gong()
    game.leave()
  }
  const show = async (page: typeof colourRoom) => {
    gong()
    await game.load(game.choice(), page.ground)
    game.open(page, { back, close: game.close })
  }
  game.open(homeRoom, { colours: () => show(colourRoom), forms: () => show(formRoom), play: begin, close: game.close })

  async function begin() {
    gong()
    const { room, things } = game.open(pondRoom, {
      back() {
        back()
        game.beginMusic()
      },
      close() {
        gong()
        game.close()
      },
      music: gong,
    })
    const again = () => {
      game.leave()
      void begin()
    }
    const round = useRound(room.life, { lives: 3, over: () => game.finish({ value: 'fail', again, menu: back }) })

    const line = room.view.addChild(new Graphics())
    const hook = room.show(game.picture('hook'), hookRest.x, hookRest.y)
    hook.anchor.y = 0
    // It hangs down beside the boat, and goes to the hook from there.
    const drawLine = () => void line.clear()
      .moveTo(rodTip.x, rodTip.y)
      .bezierCurveTo(957, 202, 955, 300, 953, 370)
      .bezierCurveTo(952, 410, hook.x - 8, hook.y - 30, hook.x, hook.y + 4)
      .stroke({ width: 3, color: 0xFFFFFF })
    const float = () => room.float(hook, 20, 0.7, drawLine)
    float()

    let left = drawFish()
    await game.load(room.life, ...left.map(pathOf))
    let wish = drawWish(left)
    const word = room.show(game.picture(`word_${wish}`), things.board.sprite.x, things.board.sprite.y - 8)
    word.tint = drawInk()
    function ask() {
      wish = drawWish(left)
      word.texture = game.picture(`word_${wish}`)
      word.tint = drawInk()
      room.appear(word)
    }

    let busy = false
    left.forEach(async (fish, at) => {
      const { x, y } = spots[at]!
      const sprite = room.show(game.picture(pathOf(fish)), x + roomWidth, y)
      let swims = true
      const target = room.touch(sprite, `${colours[fish.colour]}${forms[fish.form]}`, async (at) => {
        gong()
        void room.burst(game.picture('spark'), at)
        if (busy || swims)
          return
        if (!fits(fish, wish)) {
          round.loseLife()
          ;[things.heart1, things.heart2, things.heart3].forEach((heart, i) => heart.sprite.visible = i < round.livesLeft.value)
          // A double tap is one mistake.
          busy = true
          await room.life.wait(400)
          busy = false
          return
        }
        busy = true
        target.off = true
        await pull(sprite)
        busy = false
        left = left.filter(one => one !== fish)
        if (left.length)
          ask()
        else
          game.finish({ value: 'victory', again, menu: back })
      })

      const follow = () => Object.assign(target, { x: sprite.x, off: sprite.x > roomWidth })
      follow()
      const rest = room.life.every(100, follow)
      await room.move(sprite, { x, duration: 6, ease: 'sine.out' })
      rest()
      follow()
      swims = false
    })

    /** Sends the hook down to a fish and brings both up. */
    async function pull(fish: Sprite) {
      const [x, y] = [fish.x - 20, fish.y - 35]
      hook.rotation = Math.atan2(hook.x - x, y - hook.y)
      await room.move(hook, { x, y, duration: 1.2, ease: 'power1.out', overwrite: true, onUpdate: drawLine })
      await room.move(hook, { ...hookRest, duration: 1.2, ease: 'power1.in', onUpdate() {
        drawLine()
        fish.position.set(hook.x, hook.y + 50)
      } })
      hook.rotation = 0
      fish.visible = false
      float()
    }
  }
}
