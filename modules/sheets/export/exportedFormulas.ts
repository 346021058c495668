/*
 * Turns the app's formulas into text that other spreadsheet programs accept. A caller first asks
 * isComplete whether the sheets that a formula names go into the file, then lets wholeFormula
 * refuse broken formulas and close open brackets, and last has exportedFormula move references and
 * translate names. That order matters, as exportedFormula changes tokens one by one and does not
 * check whether they make sense together. Nothing is kept between calls.
 */
import { readReference, sheetNameOf, writeReference } from '~/modules/sheets/formulas/references'
import { inLists, readTokens, type Token } from '~/modules/sheets/formulas/tokens'
import { columnIndex, columnLetters } from '~/modules/sheets/model/address'

/** Files mark functions that are younger than their form. */
const young = new Set(
  `ACOT BETA.DIST BETA.INV BINOM.DIST BINOM.INV CEILING.MATH CHISQ.DIST CHISQ.DIST.RT CHISQ.INV CHISQ.INV.RT
  CHISQ.TEST CONCAT CONFIDENCE.NORM CONFIDENCE.T COVARIANCE.P COVARIANCE.S DAYS DECIMAL ERF.PRECISE EXPON.DIST F.DIST
  F.DIST.RT F.INV F.INV.RT F.TEST FLOOR.MATH FORECAST.LINEAR GAMMA GAMMA.DIST GAUSS IFNA IFS ISOWEEKNUM LOGNORM.DIST
  LOGNORM.INV MAXIFS MINIFS MODE.MULT MODE.SNGL MUNIT NORM.DIST NORM.INV NORM.S.DIST NORM.S.INV NUMBERVALUE
  LET PERCENTILE.EXC PERCENTILE.INC PERCENTRANK.EXC PERCENTRANK.INC PERMUTATIONA PHI POISSON.DIST QUARTILE.EXC
  QUARTILE.INC RANK.AVG RANK.EQ RRI SEQUENCE SKEW.P SORTBY STDEV.P STDEV.S SWITCH T.DIST T.DIST.2T T.DIST.RT T.INV T.INV.2T T.TEST
  TEXTAFTER TEXTBEFORE TEXTJOIN UNICHAR UNICODE UNIQUE VAR.P VAR.S WEIBULL.DIST XLOOKUP XMATCH XOR Z.TEST`.split(/\s+/),
)

/**
 * Counts of rows and columns; fileSheet gives 1 where headings push the cells along, otherwise 0.
 */
export type Shift = { down: number; across: number }

/**
 * One end of a reference to whole columns or rows: digits mean a row, letters a column. With a
 * shift of 1 and 1, $B becomes $C and 3 becomes 4.
 */
const moveEnd = (end: string, { down, across }: Shift) => {
  const [sign, place] = [end.startsWith('$') ? '$' : '', end.replace('$', '').toUpperCase()]
  return sign + (/\d/.test(place) ? Number(place) + down : columnLetters(columnIndex(place) + across))
}

/**
 * Sheet names match whatever their case, so the map of names must have lower-case keys too.
 */
const keyOf = (prefix: string) => sheetNameOf(prefix).toLowerCase()

/** Whether all sheets that a formula names are among these. */
export const isComplete = (formula: string, names: Map<string, string>): boolean =>
  !formula.includes('!') || readTokens(formula).every(({ kind, text }) => kind !== 'sheet' || names.has(keyOf(text)))

const isSign = ({ kind, text }: Token, signs: string) => kind === 'sign' && signs.includes(text)

/** How many brackets are open at its end; nothing where others would take the file for damaged, as with "5+" or "7%3". */
function openBrackets(tokens: Token[]): number | undefined {
  // isWanting says that a value has to come next. It starts true, so an empty formula is refused,
  // and so is one that ends while it is still true.
  let [open, isWanting] = [0, true]
  const isListed = inLists(tokens)
  for (const [at, token] of tokens.entries()) {
    const before = tokens[at - 1]
    if (isSign(token, '}')) {
      isWanting = false
      continue
    }
    // A list in braces is one value: its inside goes unchecked, and isWanting stays true until the
    // closing brace.
    if (isListed[at]) {
      if (!isWanting) return undefined
      continue
    }
    if (token.kind === 'sheet' || (isWanting && isSign(token, '+-'))) continue
    if (isSign(token, '(')) {
      // After a finished value a bracket may only open a call, so SUM(1) passes and 5(2) does not.
      if (!isWanting && before?.kind !== 'name') return undefined
      open += 1
      isWanting = true
    } else if (isSign(token, ')')) {
      // An empty argument is fine, as in NOW() or IF(A1,), but SUM(1+) is not.
      if (open === 0 || (isWanting && !(before && isSign(before, '(,;')))) return undefined
      open -= 1
      isWanting = false
    } else if (isSign(token, ',;')) {
      if (open === 0) return undefined
      isWanting = true
    } else if (token.kind === 'sign') {
      if (isWanting) return undefined
      // A percent sign ends a value, where the other signs ask for a next one.
      isWanting = token.text !== '%'
    } else {
      // Two strings in a row count as one value.
      const isLonger = token.kind === 'string' && before?.kind === 'string'
      const isNone = token.kind === 'number' && Number.isNaN(Number(token.text))
      if ((!isWanting && !isLonger) || isNone || /^#(ERROR|CIRCLE)!$/.test(token.text)) return undefined
      isWanting = false
    }
  }
  return isWanting ? undefined : open
}

/** The same formula with its last brackets, which people leave out; nothing where other programs cannot read it. */
export function wholeFormula(formula: string): string | undefined {
  const open = openBrackets(readTokens(formula).filter(({ kind }) => kind !== 'space'))
  return open === undefined ? undefined : formula + ')'.repeat(open)
}

/** A formula as other programs read it: all that it names has moved as far as the cells, and sheets have their names of there. */
export function exportedFormula(formula: string, shift: Shift, names: Map<string, string>): string {
  const tokens = readTokens(formula)
  const isListed = inLists(tokens)
  // With LET anywhere in the formula, names without a bracket after them are taken for its
  // variables, which files mark with _xlpm.
  const givesNames = tokens.some(({ kind, text }) => kind === 'name' && /^let$/i.test(text))
  return tokens
    .map(({ kind, text }, at) => {
      // In quotes, as a sheet may be called like a cell.
      if (kind === 'sheet') return `'${(names.get(keyOf(text)) ?? sheetNameOf(text)).replaceAll("'", "''")}'!`
      if (kind === 'lines')
        return text
          .split(':')
          .map((end) => moveEnd(end, shift))
          .join(':')
      const isCalled = tokens[at + 1]?.text === '('
      if (kind === 'name' && isCalled && /^(?:FILTER|SORT)$/i.test(text)) return `_xlfn._xlws.${text.toUpperCase()}`
      if (kind === 'name' && isCalled && young.has(text.toUpperCase())) return `_xlfn.${text.toUpperCase()}`
      if (kind === 'name' && !isCalled && givesNames && !/^(?:true|false)$/i.test(text)) return `_xlpm.${text}`
      // Upper case would spoil the mark itself, so a name that already has it stays as it is.
      if (kind === 'name') return text.startsWith('_xlfn.') ? text : text.toUpperCase()
      // SUM(1;2) becomes SUM(1,2), but in a list a semicolon parts the rows and has to stay.
      if (text === ';' && !isListed[at]) return ','
      if (kind !== 'cell') return text
      const found = readReference(text)
      return writeReference({ ...found, row: found.row + shift.down, col: found.col + shift.across })
    })
    .join('')
}
