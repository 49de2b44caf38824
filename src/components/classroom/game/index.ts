/** The games of 启智游戏, in the order of their list. */
import type { Component } from 'vue'

export interface GameEntry {
  /** Its address. */
  id: string
  title: string
  /** The picture of its tile; without one, only its address leads to it. */
  tile?: string
  load: () => Promise<{ default: Component }>
}

export const games: GameEntry[] = [
  { id: 'graphicscode', title: '图形编码', tile: 'tuxingbianma', load: () => import('./graphicscode/index.vue') },
  { id: 'fish', title: '钓鱼', tile: 'diaoyu', load: () => import('./fish/index.vue') },
  { id: 'magicmirror', title: '找不同', tile: 'mojing', load: () => import('./magicmirror/index.vue') },
  { id: 'lollipop', title: '找珍珠', tile: 'bangbangtang', load: () => import('./lollipop/index.vue') },
  { id: 'findlaw', title: '找规律', tile: 'guilv', load: () => import('./findlaw/index.vue') },
  { id: 'flop', title: '翻翻乐', tile: 'fanfanle', load: () => import('./flop/index.vue') },
  { id: 'shop', title: '记忆超市', tile: 'shop', load: () => import('./shop/index.vue') },
  { id: 'schulte', title: '舒尔特方格', tile: 'schulte', load: () => import('./schulte/index.vue') },
  { id: 'videogame', title: '数字乐园', load: () => import('./videogame/index.vue') },
]
