/*
 * Runs a player's way from the home room through a settings room into a mini-game and on to its
 * result. One reactive settings object lives as long as `startGame`'s rooms: the settings panel
 * receives it and each question is created from it, so a changed value carries over to the other
 * mini-games. The pictures of a mini-game are loaded before its settings room opens, which lets
 * the game room build its scene without waiting. Each round gets a new scene and new hearts.
 */
import type { Game, GameResult } from '../shared/game'
import type { MiniGame } from './miniGames/miniGame'
import type { QuestionScene } from './questionScene'
import type { MiniGameName, NumberQuestion } from './rules'
import { h, reactive } from 'vue'
import { getAbacusPictureUrls } from '@/utils/abacus/pictureUrls'
import { waitForPictures } from '@/utils/preload'
import { Hearts } from '../shared/hearts'
import { ferriswheel } from './miniGames/ferriswheel'
import { findfriend } from './miniGames/findfriend'
import { maze } from './miniGames/maze'
import { beadIcon } from './miniGames/miniGame'
import { shooting_games } from './miniGames/shooting_games'
import { createQuestionScene } from './questionScene'
import { gameRooms, homeRoom, settingsRooms } from './rooms'
import { createDefaultSettings, createRandomQuestion, questionCount } from './rules'
import SettingsPanel from './SettingsPanel.vue'

const miniGames: Record<MiniGameName, MiniGame> = { ferriswheel, findfriend, shooting_games, maze }

/** Asks all questions of a mini-game. Each wrong choice costs a heart, and the game is lost when no heart is left. */
async function askQuestions(
  { showQuestion, playNextChoice }: QuestionScene,
  createQuestion: () => NumberQuestion,
  hearts: Hearts,
): Promise<GameResult['value']> {
  // The index advances only after a right answer, so a victory always means 11 solved questions.
  for (let questionIndex = 0; questionIndex < questionCount; questionIndex++) {
    const question = createQuestion()
    showQuestion(question)
    // The question is shown once, outside this callback, so a wrong choice doesn't shuffle the
    // choices or read the question aloud again. `playNextChoice` itself brings the number back
    // after a mistake.
    const isSolved = await hearts.askUntilRight(() => playNextChoice(question))
    if (!isSolved)
      return 'fail'
  }
  return 'victory'
}

export async function startGame(game: Game): Promise<void> {
  await game.loadPictures('videogame/img/a0.json', homeRoom.background)
  const goBack = () => game.closeRoom()
  const settings = reactive(createDefaultSettings())
  game.openRoom(homeRoom, {
    ferriswheel: () => openSettingsRoom('ferriswheel'),
    findfriend: () => openSettingsRoom('findfriend'),
    shooting_games: () => openSettingsRoom('shooting_games'),
    maze: () => openSettingsRoom('maze'),
    close: game.closeGame,
  })

  async function openSettingsRoom(miniGameName: MiniGameName) {
    const choice = game.startChoice()
    const backgrounds = [settingsRooms[miniGameName].background, gameRooms[miniGameName].background]
    // Both backgrounds and the mini-game's pictures must be ready here, because `startMiniGame`
    // loads nothing before its scene calls `getPicture`.
    await Promise.all([
      game.files.loadPictures([...backgrounds, `videogame/img/${miniGameName}.json`], choice),
      waitForPictures(choice.life, getAbacusPictureUrls(beadIcon)),
    ])
    const { room } = game.openRoom(settingsRooms[miniGameName], { start: () => void startMiniGame(miniGameName), close: goBack })
    room.overlay = () => h(SettingsPanel, { miniGameName, settings })
  }

  async function startMiniGame(miniGameName: MiniGameName) {
    const miniGame = miniGames[miniGameName]
    const { room, items } = game.openRoom(gameRooms[miniGameName], { back: goBack, close: game.closeGame })
    const scene = createQuestionScene(game, room, miniGame, settings)
    const value = await askQuestions(scene, () => createRandomQuestion(settings, miniGame.choiceCount), new Hearts(items))
    // A spoken question may still be running when the last choice is made. Stopping it also stops
    // the sound, so this has to come before the result with its own clip.
    scene.stopReading()
    // A victory has no sound of its own, because the last right answer has already played a sound.
    const clip = value === 'fail' ? 'fail' : ''
    // Another round closes the finished room first, then opens a new one with the same settings
    // and without loading pictures again.
    game.showResult({ value, clip, menu: goBack, again() {
      game.closeRoom()
      void startMiniGame(miniGameName)
    } })
  }
}
