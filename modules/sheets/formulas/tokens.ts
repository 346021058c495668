export type TokenKind = 'space' | 'string' | 'sheet' | 'error' | 'cell' | 'lines' | 'number' | 'name' | 'sign' | 'other'
export type Token = { kind: TokenKind; text: string; start: number }

const patterns = {
  space: String.raw`\s+`,
  string: String.raw`"[^"]*(?:"|$)`,
  // A sheet by its name, in quotes where that has blanks, or by its id in brackets.
  sheet: String.raw`(?:'(?:[^']|'')+'|\[[^\]]+\]|[\p{L}_][\p{L}\p{N}_.]*)!`,
  error: String.raw`#(?:REF!|DIV\/0!|NUM!|NAME\?|VALUE!|N\/A|ERROR!|CIRCLE!)`,
  cell: String.raw`\$?[A-Za-z]{1,7}\$?[1-9]\d{0,9}(?![\p{L}\p{N}_.]|\s*\()`,
  // Whole columns or rows.
  lines: String.raw`(?:\$?[A-Za-z]{1,7}:\$?[A-Za-z]{1,7}|\$?[1-9]\d{0,9}:\$?[1-9]\d{0,9})(?![\p{L}\p{N}_.]|\s*\()`,
  number: String.raw`(?:\d|\.\d)[\d.]*(?:[eE][+-]?\d+)?`,
  name: String.raw`[\p{L}_][\p{L}\p{N}_.]*`,
  sign: String.raw`<=|>=|<>|[-+*/^%&=<>(),;:{}\\]`,
  other: String.raw`[^]`,
} satisfies Record<TokenKind, string>

/** Which of the pieces lie within a list such as "{1,2;3,4}", where a semicolon begins the next row. */
export function inLists(tokens: Token[]): boolean[] {
  let isWithin = false
  return tokens.map(({ kind, text }) => {
    if (kind === 'sign' && /[{}]/.test(text)) isWithin = text === '{'
    return isWithin
  })
}

const kinds = Object.keys(patterns) as TokenKind[]
const join = (all: typeof patterns) =>
  new RegExp(
    Object.values(all)
      .map((pattern) => `(${pattern})`)
      .join('|'),
    'uy',
  )
const usual = join(patterns)
/** Where people write 1,5 for one and a half, arguments have a semicolon between them. */
const withCommas = join({ ...patterns, number: String.raw`(?:\d+(?:[.,]\d+)?|[.,]\d+)(?:[eE][+-]?\d+)?` })

/** The pieces of a formula, which joined give its text again. Places count from the sign "=". */
export function readTokens(formula: string, hasDecimalComma = false): Token[] {
  const tokens: Token[] = []
  const pattern = hasDecimalComma ? withCommas : usual
  pattern.lastIndex = 1
  for (let found = pattern.exec(formula); found; found = pattern.exec(formula)) {
    let group = 1
    while (found[group] === undefined) group++
    tokens.push({ kind: kinds[group - 1] ?? 'other', text: found[0], start: found.index })
  }
  return tokens
}
