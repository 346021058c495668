import { randomInt } from 'node:crypto'

/** Three groups of letters that are easy to say and to type. Nobody guesses one of a hundred billion. */
export function newCode(): string {
  const letters = 'abcdefghjkmnpqrstuvwxyz'
  const group = (length: number) => Array.from({ length }, () => letters[randomInt(letters.length)]).join('')
  return [group(3), group(4), group(3)].join('-')
}
