import {
  applyTableStyle,
  applyTableStylePreset,
  brandStyle,
  brandTableStyle,
} from '~/shared/drawing/elements/table/tableStyles'
import type { Box, NewElement } from '~/shared/drawing/page/element'
import { ink } from './newElements'
import { scaleOnPage } from './sizeOnPage'

const cell = { width: 120, height: 40, fontSize: 16 }

/** The colours of the brand, and the one on which they will be seen. */
export type BrandLook = { colors?: string[]; ground?: string }

/** In the colours of the brand, larger on a poster, and never wider or higher than the page. */
export function newTable(page: Box, rows = 3, columns = 3, { colors = [], ground }: BrandLook = {}): NewElement {
  const [width, height] = [cell.width * columns, cell.height * rows]
  const scale = scaleOnPage(page, { width, height }, 0.9)
  const cells = Array.from({ length: rows }, () => Array.from({ length: columns }, () => ({ text: '' })))
  const plain = { cells, headerRow: rows > 1 }
  const ofBrand = brandTableStyle(colors, ground)
  return {
    type: 'table',
    name: `Table ${rows}×${columns}`,
    width: Math.round(width * scale),
    height: Math.round(height * scale),
    fontSize: Math.max(4, Math.round(cell.fontSize * scale)),
    fill: ink,
    tableConfig: ofBrand ? applyTableStyle(plain, brandStyle, ofBrand) : applyTableStylePreset(plain, 'lines'),
  }
}
