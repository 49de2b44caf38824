/** The games of 启智游戏, in the order of their list. */
import type { Component } from 'vue'

export interface GameEntry {
  /** Its address. */
  id: string
  title: string
  /** The picture of its tile. */
  tile: string
  load: () => Promise<{ default: Component }>
}

export const games: GameEntry[] = [
  { id: 'flop', title: '翻翻乐', tile: 'fanfanle', load: () => import('./flop/index.vue') },
]
