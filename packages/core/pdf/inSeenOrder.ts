/** Several scripts share the line that draws Arabic words out. */
const right = String.raw`\p{Script=Hebrew}\p{Script=Arabic}\u0640\u200f\u061c`
const fromRight = new RegExp(`[${right}٠-٩]`, 'u')
/** What only says in which order its neighbours are read. */
const orderMarks = /[\u200e\u200f\u061c]/g
/** With its sign, and with the gaps that phone and account numbers have. */
const number = String.raw`(?:(?<![\p{L}\p{M}])[+−#\p{Sc}-])?\d+(?:[.,:/ \u00a0\u202f-]\d+)*[%\p{Sc}]?|\p{Nd}+(?:[.,:/٫٬]\p{Nd}+)*`
/** Its parts stay in the order in which they are written. */
const emoji = String.raw`\p{RI}{2}|\p{ExtPict}[\ufe0f\p{EMod}]*(?:\u200d\p{ExtPict}[\ufe0f\p{EMod}]*)*`
const parts = new RegExp(
  String.raw`(?<number>${number})|(?<right>[${right}][${right}\p{M}]*)|(?<left>https?:\S+|\u200e|\p{L}[\p{L}\p{M}]*)|${emoji}|[^]`,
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

/** Where brackets open and close, the outer ones first. */
function bracketsOf(signs: string[]): [opening: number, closing: number][] {
  const pairs: [number, number][] = []
  const open: number[] = []
  for (const [at, sign] of signs.entries()) {
    if (/^[([«]$/.test(sign)) open.push(at)
    const opening = /^[)\]»]$/.test(sign) ? open.pop() : undefined
    if (opening !== undefined) pairs.push([opening, at])
  }
  return pairs.toSorted(([one], [other]) => one - other)
}

/**
 * A line in the order in which it is seen, from left to right, since a file does not order it by itself. Words that are
 * read from the right stand alone and as they are written: their typeface turns their signs around. `isMirrored`: so is the
 * whole page, and the line also where it begins with a name in other letters.
 */
export function inSeenOrder(line: string, isMirrored = false): string[] {
  if (!fromRight.test(line)) return [line]
  const found = [...line.matchAll(parts)]
  const letters = found.map(({ groups }) => (groups?.right ? 'right' : groups?.left ? 'left' : undefined))
  const base = isMirrored ? 'right' : letters.find(Boolean)
  const inner = base === 'right' ? 2 : 0
  // Numbers follow the word before them.
  let last = base
  const strong = found.map(({ groups }, at) => {
    last = letters[at] ?? last
    return letters[at] ?? (groups?.number ? last : undefined)
  })
  // Brackets go with what they hold.
  for (const [opening, closing] of bracketsOf(found.map(([text]) => text))) {
    const inside = strong.slice(opening, closing).filter(Boolean)
    const before = strong.slice(0, opening).findLast(Boolean) ?? base
    if (inside.length === 0) continue
    const side = inside.includes(base) || inside[0] !== before ? base : before
    strong[opening] = side
    strong[closing] = side
  }
  const levelled = found.map(({ 0: text, groups }, at): Part => {
    if (groups?.right) return { text, isRight: true, level: 1 }
    if (groups?.left) return { text, isRight: false, level: inner }
    if (groups?.number) {
      // The typeface turns these around as well, though they are read from the left.
      const isArabic = /[٠-٩۰-۹]/.test(text)
      const shown = isArabic ? Array.from(text).reverse().join('') : text
      return { text: shown, isRight: isArabic, level: strong[at] === 'right' ? 2 : inner }
    }
    // Signs follow those on both sides of them.
    const before = strong.slice(0, at + 1).findLast(Boolean) ?? base
    const after = strong.slice(at).find(Boolean) ?? base
    const isTurned = (before === after ? before : base) === 'right'
    return { text: (isTurned && mirrored[text]) || text, isRight: false, level: isTurned ? 1 : inner }
  })
  const seen: string[] = []
  let wasRight = true
  for (const { text: whole, isRight } of turnAround(turnAround(levelled, 2), 1)) {
    const text = whole.replace(orderMarks, '')
    if (!text) continue
    if (isRight || wasRight) seen.push(text)
    else seen.push(seen.pop() + text)
    wasRight = isRight
  }
  return seen
}
