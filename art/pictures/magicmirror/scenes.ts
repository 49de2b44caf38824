/** All scenes by name, in the order in which the game offers them. */
import type { Scene } from './scene'
import { birthday } from './birthday'
import { camp } from './camp'
import { farm } from './farm'
import { harbour } from './harbour'
import { kitchen } from './kitchen'
import { park } from './park'
import { seabed } from './seabed'
import { winter } from './winter'

export const scenes: Record<string, Scene> = { park, seabed, farm, kitchen, winter, harbour, camp, birthday }
