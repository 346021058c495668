const right = String.raw`\p{Script=Hebrew}\p{Script=Arabic}`
const fromRight = new RegExp(`[${right}٠-٩]`, 'u')
/** Its parts stay in the order in which they are written. */
const emoji = String.raw`\p{RI}{2}|\p{ExtPict}[\ufe0f\p{EMod}]*(?:\u200d\p{ExtPict}[\ufe0f\p{EMod}]*)*`
const parts = new RegExp(
  String.raw`(?<number>\p{Nd}+(?:[.,:/٫٬]\p{Nd}+)*)|(?<right>[${right}][${right}\p{M}]*)|(?<left>\p{L}[\p{L}\p{M}]*)|${emoji}|[^]`,
  'gu',
)
const mirrored: Record<string, string> = {
  '(': ')',
  ')': '(',
  '[': ']',
  ']': '[',
  '«': '»',
  '»': '«',
  '<': '>',
  '>': '<',
}

/** Whether a line is read from the right, as its first letter says. */
export const beginsAtRight = (line: { text: string }[]): boolean =>
  fromRight.test(/\p{L}/u.exec(line.map(({ text }) => text).join(''))?.[0] ?? '')

type Part = { text: string; isRight: boolean; level: number }

/** Puts the parts from `level` on, wherever they stand together, in the opposite order. */
function turnAround(all: Part[], level: number): Part[] {
  const turned: Part[] = []
  let start = 0
  for (const part of all) {
    if (part.level < level) start = turned.push(part)
    else turned.splice(start, 0, part)
  }
  return turned
}

/**
 * A line in the order in which it is seen, from left to right, since a file does not order it by itself. Words that are
 * read from the right stand alone and as they are written: their typeface turns their signs around.
 */
export function inSeenOrder(line: string): string[] {
  if (!fromRight.test(line)) return [line]
  const found = [...line.matchAll(parts)]
  const strong = found.map(({ groups }) => (groups?.right ? 'right' : groups?.left ? 'left' : undefined))
  const base = strong.find(Boolean)
  const inner = base === 'right' ? 2 : 0
  /** Numbers follow the word before them, signs those on both sides of them. */
  const levelled = found.map(({ 0: text, groups }, at): Part => {
    const before = strong.slice(0, at).findLast(Boolean) ?? base
    if (strong[at] === 'right') return { text, isRight: true, level: 1 }
    if (strong[at] === 'left') return { text, isRight: false, level: inner }
    if (groups?.number) {
      // The typeface turns these around as well, though they are read from the left.
      const isArabic = /[٠-٩۰-۹]/.test(text)
      const shown = isArabic ? Array.from(text).reverse().join('') : text
      return { text: shown, isRight: isArabic, level: before === 'right' ? 2 : inner }
    }
    const after = strong.slice(at).find(Boolean) ?? base
    const isTurned = (before === after ? before : base) === 'right'
    return { text: (isTurned && mirrored[text]) || text, isRight: false, level: isTurned ? 1 : inner }
  })
  const seen: string[] = []
  let wasRight = true
  for (const { text, isRight } of turnAround(turnAround(levelled, 2), 1)) {
    if (isRight || wasRight) seen.push(text)
    else seen.push(seen.pop() + text)
    wasRight = isRight
  }
  return seen
}
