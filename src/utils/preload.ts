/** Fetches pictures before they are needed: what shows for a moment only must be there at once. */
export function preload(...pictures: string[]) {
  for (const picture of pictures)
    new Image().src = picture
}
