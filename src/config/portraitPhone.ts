/**
 * Media query for a phone in portrait orientation. Styles use it as `@media (--upright-phone)`.
 * `orientation: portrait` isn't suitable, because an open keyboard can make the page wider than high. In landscape
 * orientation, every phone is much wider than high, so it doesn't match this query.
 */
export const portraitPhoneQuery = '(max-width: 599.98px) and (max-aspect-ratio: 149 / 100)'
