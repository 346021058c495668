import { encode } from 'uqr'
import type { ElementPatch } from '~/shared/drawing/page/element'

export const longestCode = 1000

/** Whether a code still has no more than the beginning of an address. */
export const leadsNowhere = (text: string): boolean => /^(https?:\/\/)?$/.test(text.trim())

/** What a code says, with its drawing: lines in the colour of the element on a light ground, which cameras need. */
export function codeFields(text: string): ElementPatch {
  const { data, size } = encode(text, { ecc: 'M', border: 4 })
  const rows = data.flatMap((row, y) =>
    row.flatMap((isDark, x) => (isDark && !row[x - 1] ? `M${x} ${y + 0.5}h${row.indexOf(false, x) - x}` : [])),
  )
  // Rows overlap by a hair, or light would show between them.
  const lines = `<path fill="none" stroke="#000000" stroke-width="1.02" d="${rows.join('')}"/>`
  return {
    text,
    svgContent: `<rect width="${size}" height="${size}" fill="#ffffff"/>${lines}`,
    svgViewBox: `0 0 ${size} ${size}`,
  }
}
