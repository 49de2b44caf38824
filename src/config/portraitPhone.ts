/**
 * Media query for a phone in portrait orientation. Styles use it as `@media (--upright-phone)`.
 * `orientation: portrait` is not suitable: when the keyboard opens, the page becomes wider than high.
 */
export const portraitPhoneQuery = '(max-width: 599.98px) and (max-aspect-ratio: 149 / 100)'
