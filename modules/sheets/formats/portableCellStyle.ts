/*
 * Translates the format of a cell into a flat style for exchange with other programs, and back.
 * Both directions pass through the same helpers for lettering and borders, so a property added
 * there travels both ways. Number formats cross as a single code, which formatOfCode reads on the
 * way in. Gaps are removed at the end, so a style holds only what was really set.
 */
import type { CellFormat } from '~/modules/sheets/model/sheet'
import { formatOfCode } from './formatOfCode'
import { numberFormatCode } from './numberFormatCodes'

/** The look of a cell as other programs and editors take it. */
export type PortableCellStyle = {
  fontFamily?: string
  fontSize?: number
  bold?: boolean
  fontWeight?: number
  italic?: boolean
  underline?: boolean
  strikethrough?: boolean
  align?: CellFormat['align']
  verticalAlign?: CellFormat['verticalAlign']
  textColor?: string
  background?: string
  /** A code such as "#,##0.00". */
  numberFormat?: string
  decimalPlaces?: number
  wrap?: boolean
  borderTop?: boolean
  borderBottom?: boolean
  borderLeft?: boolean
  borderRight?: boolean
  borderStyle?: CellFormat['borderStyle']
  borderColor?: string
}

/**
 * Drops undefined and empty texts but keeps 0, which is a real choice for decimalPlaces.
 */
const withoutGaps = <Style extends object>(style: Style): Style =>
  Object.fromEntries(Object.entries(style).filter(([, value]) => value !== undefined && value !== '')) as Style

/**
 * A border that is false becomes undefined, so that withoutGaps removes it.
 */
const sides = ({ borderTop, borderBottom, borderLeft, borderRight, borderStyle, borderColor }: PortableCellStyle) => ({
  borderTop: borderTop || undefined,
  borderBottom: borderBottom || undefined,
  borderLeft: borderLeft || undefined,
  borderRight: borderRight || undefined,
  borderStyle,
  borderColor,
})

const lettering = ({
  fontFamily,
  fontSize,
  italic,
  underline,
  strikethrough,
  align,
  verticalAlign,
  textColor,
}: PortableCellStyle) => ({
  fontFamily,
  fontSize: fontSize || undefined,
  italic: italic || undefined,
  underline: underline || undefined,
  strikethrough: strikethrough || undefined,
  align,
  verticalAlign,
  textColor,
})

export function toPortableCellStyle(format: CellFormat): PortableCellStyle {
  const { bold, bgColor, numberFormat = 'general', dateFormat, decimalPlaces, numberCode, wrap } = format
  // A general cell gives an empty code here, which withoutGaps then leaves out.
  const ofKind = numberFormat === 'date' && dateFormat ? dateFormat : numberFormatCode(numberFormat, decimalPlaces)
  return withoutGaps({
    ...lettering(format as PortableCellStyle),
    ...(bold && { bold, fontWeight: 700 }),
    background: bgColor,
    numberFormat: numberCode ?? ofKind,
    decimalPlaces,
    wrap: wrap === 'wrap' || undefined,
    ...sides(format as PortableCellStyle),
  })
}

export function fromPortableCellStyle(style: PortableCellStyle): CellFormat {
  const { numberFormat: code = '' } = style
  // Our own patterns write days in large letters.
  const read: CellFormat = /[DY]/.test(code) ? { numberFormat: 'date', dateFormat: code } : formatOfCode(code)
  // The style's own decimalPlaces stand after the reading and win over it, also when they are 0. A
  // weight of 600 or more counts as bold. A code that no kind shows alike, such as `#,##0.0 "kg"`,
  // arrives in numberCode and goes out unchanged next time.
  return withoutGaps({
    ...lettering(style),
    bold: style.bold || (style.fontWeight ?? 0) >= 600 || undefined,
    bgColor: style.background,
    ...read,
    decimalPlaces: style.decimalPlaces ?? read.decimalPlaces,
    wrap: style.wrap ? ('wrap' as const) : undefined,
    ...sides(style),
  })
}
