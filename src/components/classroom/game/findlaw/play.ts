import type { Game } from '../kit/game'
import type { Kind, Question } from './rules'
import { Container, Sprite } from 'pixi.js'
import { animals } from '../flop/rules'
import { homeRoom, lines, middle, questionRoom } from './rooms'
import { drawQuiz, isRight } from './rules'

const cardOf = (animal: string) => `flop/img/flop/card_${animal}.png`
const animalCards = Object.keys(animals).map(cardOf)

function labelOf(kind: Kind, option: string, at: number) {
  return { numbers: option, graphics: `图形${at + 1}`, image: animals[option as keyof typeof animals] }[kind]
}

export async function play(game: Game) {
  await game.load(game.life, 'findlaw/img/a0.json', homeRoom.ground, questionRoom.ground)
  const gong = () => void game.audio.sound('gong')
  function close() {
    gong()
    game.close()
  }
  game.open(homeRoom, {
    numbers: () => begin('numbers'),
    graphics: () => begin('graphics'),
    image: () => begin('image'),
    close,
  })

  function begin(kind: Kind) {
    gong()
    void ask(kind, drawQuiz(kind))
  }

  /** Shows the first of some questions; each has a room of its own. */
  async function ask(kind: Kind, [question, ...later]: Question[]) {
    const { row, blank, options } = question!
    const back = () => {
      gong()
      game.leave()
    }
    const { room } = game.open(questionRoom, { back, close, music: gong })
    if (kind === 'image')
      await game.load(room.life, ...animalCards)

    /** Puts an entry of the row or of the options to its place; what is missing there is asked for. */
    function put(line: 'row' | 'options', at: number, count: number, entry?: string) {
      const { y, frame, size } = lines[kind][line]
      const view = room.view.addChild(new Container({ x: middle(at, count, lines[kind][line]), y }))
      if (frame)
        view.addChild(new Sprite({ texture: game.picture(frame), anchor: 0.5 }))
      if (kind === 'numbers')
        view.addChild(line === 'row' ? room.write(entry ?? '?', 0, 24, size) : room.write(entry!, 0, -4, size, '#FFFFFF'))
      else if (!entry && kind === 'graphics')
        view.addChild(room.write('?', 0, 0, 130))
      else
        view.addChild(new Sprite({ texture: game.picture(kind === 'graphics' ? entry! : entry ? cardOf(entry) : 'blank'), anchor: 0.5, scale: size }))
      return view
    }

    const places = row.map((entry, at) => put('row', at, row.length, at === blank ? undefined : entry))
    const offers = options.map((option, at) => {
      const view = put('options', at, options.length, option)
      return { view, target: room.touch(view, labelOf(kind, option, at), () => answer(option, view)) }
    })
    ;[...places, ...offers.map(({ view }) => view)].forEach((view, i) => room.appear(view, i * 0.03))

    async function answer(option: string, view: Container) {
      if (!isRight(question!, option)) {
        void game.audio.sound('fail2')
        room.shake(view)
        return
      }
      void game.audio.sound('yes')
      offers.forEach(({ target }) => target.off = true)
      const { x, y } = places[blank]!
      // A card fits between its neighbours there.
      if (kind === 'image')
        void room.move(view.children[0]!.scale, { x: lines.image.row.size, y: lines.image.row.size, duration: 2, ease: 'power1.out' })
      await room.move(view, { x, y, duration: 2, ease: 'power1.out' })
      if (!later.length) {
        return game.finish({ value: 'victory', menu: back, again() {
          game.leave()
          begin(kind)
        } })
      }
      game.leave()
      void ask(kind, later)
    }
  }
}
