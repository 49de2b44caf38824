/**
 * What the screens of the two desktop editions use and nothing here does. They live elsewhere and are built on this
 * folder, so these functions stay; besides them, the desktop editions have their calls in `config/service/desktopCalls`
 * and their fields in the store. Whatever is in no list and has no caller may be deleted.
 */
export { getAudioBase64, getImageBlob } from './media'
export { formatDecimal, numberFormatInfo, numMulti, parseDigitsFormas, thisBehindNumberFillZero, toPrecision } from './numbers'
export { uuid2 } from './randomNumbers'
export { getSubStr, numAddID, numRemoveID, replaceStr } from './texts'
export { throttle } from './throttle'
