import type { NumberFormatKind } from '~/modules/sheets/model/sheet'

/** What each kind shows where nobody has chosen. */
export const usualPlaces: { [kind in NumberFormatKind]?: number } = {
  number: 2,
  currency: 2,
  accounting: 2,
  percent: 0,
  scientific: 2,
}

const placesIn = (code: string): number => /\.(0+)/.exec(code)?.[1]?.length ?? 0

type Reading = [kind: NumberFormatKind, decimalPlaces?: number]

/** What a code such as "#,##0.00" of other programs stands for. The first rule that fits holds. */
export function classifyNumberFormatCode(code: string | null | undefined): Reading {
  if (!code) return ['general']
  const [large, withPlaces] = [code.toUpperCase(), placesIn(code)]
  if (/^_\( ?\$/.test(code)) return ['accounting', withPlaces]
  if (code === '@' || code === '@@') return ['text']
  if (code.startsWith('$') && code.includes('#,##0')) return ['currency', withPlaces]
  if (code.includes('%')) return ['percent', withPlaces]
  if (code.includes('E+')) return ['scientific', withPlaces]
  if (code.includes('#,##0')) return ['number', withPlaces]
  if (large.includes('AM/PM') && !large.includes('YY')) return ['time']
  if (large.includes('YY') || large.includes('MMM')) return ['date']
  return [code.includes('?/') ? 'fraction' : 'general']
}

/** The code of a kind. Read again it is the same kind with the same decimals. */
export function numberFormatCode(kind: NumberFormatKind, decimalPlaces = usualPlaces[kind] ?? 0): string {
  const decimals = decimalPlaces > 0 ? `.${'0'.repeat(decimalPlaces)}` : ''
  const codes: { [kind in NumberFormatKind]: string } = {
    general: '',
    number: `#,##0${decimals}`,
    currency: `$#,##0${decimals}`,
    accounting: `_($* #,##0${decimals}_);_($* (#,##0${decimals})`,
    percent: `0${decimals}%`,
    scientific: `0${decimals}E+00`,
    date: 'DD/MM/YYYY',
    time: 'h:mm AM/PM',
    fraction: '# ?/?',
    text: '@',
  }
  return codes[kind]
}

/** One decimal more or less in each part of a code. What stands in quotation marks or brackets, and days, stay as they are. */
export const withDecimals = (code: string, step: 1 | -1): string =>
  code.replaceAll(
    /"[^"]*"|\\.|\[[^\]]*\]|[0#?]+\/[\d#?]+|s+\.0+|e[+-]0+|([0#?](?:[0#?,]*[0#?])?)(?:\.([0#?]+))?/gi,
    (whole: string, digits?: string, decimals = '') => {
      if (!digits) return whole
      const next = step > 0 ? `${decimals}0`.slice(0, 10) : decimals.slice(0, -1)
      return next ? `${digits}.${next}` : digits
    },
  )
