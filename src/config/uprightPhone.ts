/**
 * A phone held upright: its design stands upright too, and puts less side by side. Styles write `@media (--upright-phone)`.
 * Sideways even the smallest one is far wider than high; a keyboard that slides in takes height alone and turns no page.
 */
export const uprightPhone = '(max-width: 599.98px) and (max-aspect-ratio: 149 / 100)'
