import type { CellFormat } from '~/modules/sheets/model/sheet'
import type { DecimalMark } from '~/packages/core/amounts'
import type { DayOrder } from '~/shared/records/columnReaders'
import type { Customs } from './formatValue'
import { readAmount } from './readAmount'
import { readMoment } from './readMoment'

/** How a text was written: by its reader's customs, as far as its column doesn't say otherwise. */
export type Way = Customs & {
  decimal?: DecimalMark
  order?: DayOrder
  /** Where "6/12" may be six of twelve. */
  isFile?: boolean
}

export type Reading = {
  value: number
  /** What the way of writing says of the look: "48 %" is shown as a share. */
  format?: Pick<CellFormat, 'numberFormat' | 'decimalPlaces' | 'dateFormat' | 'currency'>
}

/** "2 1/2" */
function readFraction(text: string): Reading | undefined {
  const [, sign, whole, part, of] = /^(-?)(\d{1,9}) (\d{1,3})\/(\d{1,3})$/.exec(text) ?? []
  if (!whole || Number(of) === 0 || Number(part) >= Number(of)) return undefined
  const value = (Number(whole) + Number(part) / Number(of)) * (sign ? -1 : 1)
  return { value, format: { numberFormat: 'fraction' } }
}

/** As the grid writes what is very large or small. "5E3" may be an article. */
function readPower(text: string): Reading | undefined {
  const [, digits, places = '', power] = /^(-?\d(?:[.,](\d+))?)E([+-]\d{2,3})$/.exec(text) ?? []
  if (!digits) return undefined
  const value = Number(`${digits.replace(',', '.')}e${power}`)
  return Number.isFinite(value)
    ? { value, format: { numberFormat: 'scientific', decimalPlaces: places.length } }
    : undefined
}

/** The number, amount, share, day or time that a text is, whoever wrote it. Undefined for one that stays a text. */
export function readValue(text: string, way: Way): Reading | undefined {
  // Most of what files hold.
  if (/^-?(?:0|[1-9]\d{0,14})$/.test(text)) return { value: Number(text) || 0 }
  if (!/\p{Nd}/u.test(text) || text.length > 60) return undefined
  return readAmount(text, way) ?? readMoment(text, way) ?? readFraction(text) ?? readPower(text)
}
