import { compare, toNumberOrNull, toText, type Value } from './values'

type Test = (value: Value) => boolean

const numeric = (rest: string, holds: (value: number, limit: number) => boolean): Test => {
  const limit = Number(rest)
  // Words are compared by their letters: ">B" finds all from C on.
  if (Number.isNaN(limit)) return (value) => typeof value === 'string' && holds(compare(value, rest), 0)
  return (value) => {
    const number = toNumberOrNull(value)
    return number !== null && holds(number, limit)
  }
}

/** A condition such as ">3", "a*" or "Cobalt", read once for many values. */
export function readCriterion(criterion: string): Test {
  const after = (signs: number) => criterion.slice(signs)
  if (criterion.startsWith('>=')) return numeric(after(2), (value, limit) => value >= limit)
  if (criterion.startsWith('<=')) return numeric(after(2), (value, limit) => value <= limit)
  if (/^(?:<>|!=)/.test(criterion)) return (value) => toText(value) !== after(2)
  if (criterion.startsWith('>')) return numeric(after(1), (value, limit) => value > limit)
  if (criterion.startsWith('<')) return numeric(after(1), (value, limit) => value < limit)
  if (criterion.startsWith('=')) return (value) => toText(value) === after(1)
  if (/[*?]/.test(criterion)) return wildcard(criterion)
  return (value) => toText(value) === criterion
}

const anySign = '[^]'
/** After "~" the signs stand for themselves, and wait in these places until the others are read. */
const plainSigns = [
  ['~*', '\uE000', '\\*'],
  ['~?', '\uE001', '\\?'],
  ['~~', '\uE002', '~'],
] as const
const hidePlain = (text: string) => plainSigns.reduce((all, [sign, hidden]) => all.replaceAll(sign, hidden), text)
const showPlain = (text: string) => plainSigns.reduce((all, [, hidden, plain]) => all.replaceAll(hidden, plain), text)

/** "*" stands for any signs and "?" for one. It goes through the text once, whatever both hold. */
function wildcard(pattern: string): Test {
  const pieces = hidePlain(pattern)
    .split(/\*+/)
    .map((piece) => showPlain(piece.replace(/[\\^$.+?()[\]{}|/]/g, (sign) => (sign === '?' ? anySign : `\\${sign}`))))
  const start = new RegExp(`^(?:${pieces[0]})${pieces.length === 1 ? '$' : ''}`, 'iu')
  const between = pieces.slice(1, -1).map((piece) => new RegExp(piece, 'iug'))
  const end = new RegExp(`(?:${pieces.length === 1 ? '' : pieces.at(-1)})$`, 'iu')
  return (value) => {
    const text = toText(value)
    let at = start.exec(text)?.[0].length ?? -1
    for (const piece of between) {
      if (at === -1) return false
      piece.lastIndex = at
      at = piece.test(text) ? piece.lastIndex : -1
    }
    return at !== -1 && end.test(text.slice(at))
  }
}

export const matchesCriterion = (value: Value, criterion: string): boolean => readCriterion(criterion)(value)
