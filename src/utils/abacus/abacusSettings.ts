/** Options for the abacus settings: fingering, bead style, speed and multiplication order. */
import type { AbacusConfig } from '@/config/exercise'

interface SettingOption<Key extends keyof AbacusConfig> { value: AbacusConfig[Key] }

export const setConfigList: (SettingOption<'abacusFinger'> & { label: string, text: string })[] = [
  { value: '1', label: '指法1', text: '指法一：双手拨珠法（混合法）：右手管本位，左手既管进、退位，也管本位，双手混合拨珠。' },
  { value: '2', label: '指法2', text: '指法二：双手拨珠法（基本法）：右手管本位，左手管进、退位，双手同时拨珠。' },
  { value: '3', label: '指法3', text: '指法三：双手拨珠法（基本法）：右手管本位，左手管进、退位，拇指拨下珠加、减，双手同时拨珠。' },
  { value: '4', label: '指法4', text: '指法四：双手拨珠法（混合法）：右手管本位，左手既管进、退位，也管本位，双手同时拨珠。' },
]

const getSkinPictures = <Colour extends string>(colour: Colour) => ({ icon: `zhifayanshi_ic_beadsCombination_${colour}`, nIcon: `zhifayanshi_ic_bead_${colour}` }) as const

/** `icon` is the picture in the settings dialog, `label` its name for screen readers, `nIcon` the picture of a bead. */
export const setSkinList = [
  { value: 'blue', label: '蓝色', ...getSkinPictures('cyan') },
  { value: 'yellow', label: '黄色', ...getSkinPictures('yellow') },
  { value: 'purple', label: '紫色', ...getSkinPictures('purple') },
  { value: 'green', label: '绿色', ...getSkinPictures('green') },
] as const satisfies (SettingOption<'abacusStyle'> & { label: string })[]

export type BeadSkin = typeof setSkinList[number]['nIcon']

/** `speed` is the duration of one bead move in seconds. */
export const tSpeedList: (SettingOption<'abacusSpeed'> & { label: string, speed: number })[] = [
  { value: 'slow', label: '慢', speed: 2 },
  { value: 'middle', label: '中', speed: 1.5 },
  { value: 'fast', label: '快', speed: 0.8 },
]

export const multiList: (SettingOption<'abacusMulti'> & { label: string })[] = [
  { value: 'frontMulti', label: '前乘' },
  { value: 'lastMulti', label: '后乘' },
]

interface DemonstrationAbacusProps {
  fingerType: AbacusConfig['abacusFinger']
  skin: BeadSkin | undefined
  speed: number | undefined
  multiOrder: AbacusConfig['abacusMulti']
}

/** Converts the settings into props for the demonstration abacus: `<PAbacus v-bind="createAbacusProps(config)" />`. */
export function createAbacusProps(config: AbacusConfig): DemonstrationAbacusProps {
  return {
    fingerType: config.abacusFinger,
    skin: setSkinList.find(({ value }) => value === config.abacusStyle)?.nIcon,
    speed: tSpeedList.find(({ value }) => value === config.abacusSpeed)?.speed,
    multiOrder: config.abacusMulti,
  }
}
