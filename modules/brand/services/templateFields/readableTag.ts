import { normalName } from './normalName'

/** A tag as people read it, where nobody has named it. */
export const readableTag = (tag: string): string => {
  const words = tag
    .replace(/^[a-z]+:/i, '')
    .replaceAll(/[._-]+/g, ' ')
    .trim()
  return normalName(words) ? words.charAt(0).toUpperCase() + words.slice(1) : tag
}
