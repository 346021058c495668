/** A part of a code: words as they stand, or a sign with a meaning of its own. */
export type Piece = {
  sign?: 'place' | 'general' | 'fraction' | 'power' | 'moment' | '.' | ',' | '%' | '@'
  text: string
}

/** What a code says of some numbers: all, or those that its limit names. */
export type CodePart = { pieces: Piece[]; color?: string; limit?: { sign: string; number: number } }

const colors: { [name: string]: string | undefined } = {
  red: '#C00000',
  blue: '#0000C0',
  green: '#007A33',
  magenta: '#B000B0',
  cyan: '#007A8A',
  yellow: '#8A6D00',
}

const tokens =
  /"([^"]*)"?|\\(.)|_.|\*.|\[([^\]]*)\]|(general)|([0#?]+\/(?:[0#?]+|\d+))|(e[+-]0+)|(am\/pm|a\/p|[yå]+|m+|d+|h+|s+(?:[.,]0+)?)|[^]/gi

function patternOf(letters: string, isTwelve: boolean, isMinutes: boolean): string {
  const small = letters.toLowerCase()
  if (small.startsWith('[')) return small
  if (small.startsWith('a')) return 'A'
  if (small.startsWith('h')) return (isTwelve ? 'h' : 'H').repeat(Math.min(2, small.length))
  if (small.startsWith('s')) return small.replace(/^s+/, 'ss').replace(',', '.')
  if (/^[yå]/.test(small)) return small.length > 2 ? 'YYYY' : 'YY'
  return isMinutes ? 'mm' : small.toUpperCase().slice(0, 4)
}

/** Moments in the signs of our own patterns. Months look like minutes, which stand behind hours or before seconds. */
function withPatterns(pieces: Piece[]): Piece[] {
  const moments = pieces.filter(({ sign }) => sign === 'moment')
  const isTwelve = moments.some(({ text }) => /^a/i.test(text))
  return pieces.map((piece) => {
    const at = moments.indexOf(piece)
    if (at === -1) return piece
    const isMinutes =
      /^m/i.test(piece.text) && (/h/i.test(moments[at - 1]?.text ?? '') || /s/i.test(moments[at + 1]?.text ?? ''))
    return { ...piece, text: patternOf(piece.text, isTwelve, isMinutes) }
  })
}

function readPart(code: string): CodePart {
  const part: CodePart = { pieces: [] }
  for (const [whole, quoted, escaped, bracket, general, fraction, power, moment] of code.matchAll(tokens)) {
    const words = quoted ?? escaped
    if (words !== undefined) part.pieces.push({ text: words })
    else if (bracket !== undefined) {
      const [, sign = '', number] = /^([<>=]+)(-?[\d.]+)$/.exec(bracket) ?? []
      if (number) part.limit = { sign, number: Number(number) }
      else if (/^(?:h+|m+|s+)$/i.test(bracket)) part.pieces.push({ sign: 'moment', text: whole })
      else if (bracket.startsWith('$')) part.pieces.push({ text: /^\$([^-]*)/.exec(bracket)?.[1] ?? '' })
      else part.color ??= colors[bracket.toLowerCase()]
    } else if (general) part.pieces.push({ sign: 'general', text: whole })
    else if (fraction) part.pieces.push({ sign: 'fraction', text: whole })
    else if (power) part.pieces.push({ sign: 'power', text: whole })
    else if (moment) part.pieces.push({ sign: 'moment', text: whole })
    else if (/^[0#?]$/.test(whole)) part.pieces.push({ sign: 'place', text: whole })
    else if (whole === '.' || whole === ',' || whole === '%' || whole === '@')
      part.pieces.push({ sign: whole, text: whole })
    // What only makes room for another sign, or fills the cell with it.
    else part.pieces.push({ text: whole.startsWith('_') ? ' ' : whole.startsWith('*') ? '' : whole })
  }
  const isMoment =
    part.pieces.some(({ sign }) => sign === 'moment') && !part.pieces.some(({ sign }) => sign === 'place')
  return isMoment ? { ...part, pieces: withPatterns(part.pieces) } : part
}

const known = new Map<string, CodePart[]>()

/** The parts of a code such as `#,##0.00;[Red]-0 "kg"`, which thousands of cells share. */
export function readCode(code: string): CodePart[] {
  const before = known.get(code)
  if (before) return before
  const parts = (code.match(/(?:"[^"]*"?|\\.|[^;"\\])+|(?<=;|^)(?=;|$)/g) ?? ['']).map(readPart)
  if (known.size > 500) known.clear()
  known.set(code, parts)
  return parts
}

/** "dd.mm.yy h:mm" of other programs in the signs of our days and times. */
export const datePatternOf = (code: string): string =>
  (readCode(code)[0]?.pieces ?? []).map(({ text }) => text).join('')
