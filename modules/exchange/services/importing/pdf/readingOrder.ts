import { beginsRight } from '~/packages/core/languages/beginsRight'
import { inSight, levelsOf } from '~/packages/core/languages/directions'

const mirrored = new Map(
  ['()', '[]', '{}', '<>', '«»'].flatMap(([open = '', close = '']) => [
    [open, close],
    [close, open],
  ]),
)

/** Letters in the forms that they take within a word, and several in one, as fonts of Arabic have them. */
const forms = /[\uFB1D-\uFDFF\uFE70-\uFEFC]/gu

/** What one sign of a font stands for, from left to right. */
export const seenLetters = (sign: string): string => {
  const letters = sign.replaceAll(forms, (form) => form.normalize('NFKC'))
  return letters.length > 1 && levelsOf(letters) ? Array.from(letters).toReversed().join('') : letters
}

/** A file says where letters stand. This is the order in which people write them, where some run from right to left. */
export function inReadingOrder<Part extends { text: string }>(parts: Part[]): Part[] {
  const line = parts.map(({ text }) => text).join('')
  if (!levelsOf(line)) return parts
  const orderFrom = (side: 'right' | 'left') => {
    const levels = levelsOf(line, side === 'right' ? 'א' : 'a') ?? []
    let at = 0
    const letters = parts.flatMap((part) =>
      Array.from(part.text, (letter) => {
        const level = levels[at] ?? 0
        at += letter.length
        return { part, level, text: level === 1 ? (mirrored.get(letter) ?? letter) : letter }
      }),
    )
    return inSight(letters)
  }
  // Its first letter says from where a paragraph runs.
  const isFrom = (side: 'right' | 'left', order: { text: string }[]) =>
    beginsRight(order.map(({ text }) => text).join('')) === (side === 'right')
  const [right, left] = [orderFrom('right'), orderFrom('left')]
  const order = isFrom('right', right) || !isFrom('left', left) ? right : left
  const joined: Part[] = []
  let last: Part | undefined
  for (const { part, text } of order) {
    const open = joined.at(-1)
    if (open && last === part) open.text += text
    else joined.push({ ...part, text })
    last = part
  }
  return joined
}
