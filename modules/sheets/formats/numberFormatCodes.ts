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
    accounting: `_($* #,##0${decimals}_)`,
    percent: `0${decimals}%`,
    scientific: `0${decimals}E+00`,
    date: 'DD/MM/YYYY',
    time: 'h:mm AM/PM',
    fraction: '# ?/?',
    text: '@',
  }
  return codes[kind]
}

/** "dd.mm.yy h:mm" of other programs, where months and minutes look the same, in our signs. */
export function datePatternOf(code: string): string {
  const isTwelve = /am\/pm|a\/p/i.test(code)
  let isAfterHours = false
  const isBeforeSeconds = (rest: string) => /^[^a-z]*s/i.test(rest)
  return code
    .replace(/\[[^\]]*\]|"|\\/g, '')
    .replace(/am\/pm|a\/p|y+|m+|d+|h+|s+/gi, (token, at: number, whole: string) => {
      const sign = token[0]?.toLowerCase()
      const isMinutes = sign === 'm' && (isAfterHours || isBeforeSeconds(whole.slice(at + token.length)))
      if (sign !== 'm') isAfterHours = sign === 'h'
      if (sign === 'a') return 'A'
      if (sign === 'h') return (isTwelve ? 'h' : 'H').repeat(Math.min(2, token.length))
      if (sign === 's' || isMinutes) return (sign === 's' ? 's' : 'm').repeat(2)
      if (sign === 'y') return token.length > 2 ? 'YYYY' : 'YY'
      return token.toUpperCase().slice(0, 4)
    })
}
