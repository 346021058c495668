import { readReference, sheetNameOf, writeReference } from '~/modules/sheets/formulas/references'
import { readTokens } from '~/modules/sheets/formulas/tokens'
import { columnIndex, columnLetters } from '~/modules/sheets/model/address'

/** Files mark functions that are younger than their form. */
const young = new Set(
  `ACOT BETA.DIST BETA.INV BINOM.DIST BINOM.INV CEILING.MATH CHISQ.DIST CHISQ.INV CONCAT CONFIDENCE.NORM CONFIDENCE.T
  COVARIANCE.P COVARIANCE.S DAYS DECIMAL ERF.PRECISE EXPON.DIST F.DIST F.INV FLOOR.MATH FORECAST.LINEAR GAMMA GAMMA.DIST GAUSS IFNA IFS
  ISOWEEKNUM LOGNORM.DIST LOGNORM.INV MAXIFS MINIFS MODE.MULT MODE.SNGL MUNIT NORM.DIST NORM.INV NORM.S.DIST NORM.S.INV NUMBERVALUE
  PERCENTILE.EXC PERCENTILE.INC PERCENTRANK.EXC PERCENTRANK.INC PERMUTATIONA PHI POISSON.DIST QUARTILE.EXC QUARTILE.INC RANK.AVG RANK.EQ
  RRI SKEW.P STDEV.P STDEV.S SWITCH T.DIST T.INV TEXTJOIN UNICHAR UNICODE UNIQUE VAR.P VAR.S WEIBULL.DIST XLOOKUP XMATCH XOR Z.TEST`.split(
    /\s+/,
  ),
)

export type Shift = { down: number; across: number }

const moveEnd = (end: string, { down, across }: Shift) => {
  const [sign, place] = [end.startsWith('$') ? '$' : '', end.replace('$', '').toUpperCase()]
  return sign + (/\d/.test(place) ? Number(place) + down : columnLetters(columnIndex(place) + across))
}

const keyOf = (prefix: string) => sheetNameOf(prefix).toLowerCase()

/** Whether all sheets that a formula names are among these. */
export const isComplete = (formula: string, names: Map<string, string>): boolean =>
  !formula.includes('!') || readTokens(formula).every(({ kind, text }) => kind !== 'sheet' || names.has(keyOf(text)))

/** A formula as other programs read it: all that it names has moved as far as the cells, and sheets have their names of there. */
export function exportedFormula(formula: string, shift: Shift, names: Map<string, string>): string {
  const tokens = readTokens(formula)
  return tokens
    .map(({ kind, text }, at) => {
      // In quotes, as a sheet may be called like a cell.
      if (kind === 'sheet') return `'${(names.get(keyOf(text)) ?? sheetNameOf(text)).replaceAll("'", "''")}'!`
      if (kind === 'lines')
        return text
          .split(':')
          .map((end) => moveEnd(end, shift))
          .join(':')
      if (kind === 'name' && tokens[at + 1]?.text === '(' && young.has(text.toUpperCase()))
        return `_xlfn.${text.toUpperCase()}`
      if (kind === 'name') return text.startsWith('_xlfn.') ? text : text.toUpperCase()
      if (text === ';') return ','
      if (kind !== 'cell') return text
      const found = readReference(text)
      return writeReference({ ...found, row: found.row + shift.down, col: found.col + shift.across })
    })
    .join('')
}
