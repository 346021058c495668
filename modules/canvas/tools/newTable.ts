import { applyTableStylePreset } from '~/shared/drawing/elements/table/tableStyles'
import type { Box, NewElement } from '~/shared/drawing/page/element'
import { scaleOnPage } from './sizeOnPage'

const cell = { width: 120, height: 40, fontSize: 16 }

/** Larger on a poster, and never wider or higher than the page. */
export function newTable(page: Box, rows = 3, columns = 3): NewElement {
  const [width, height] = [cell.width * columns, cell.height * rows]
  const scale = scaleOnPage(page, { width, height }, 0.9)
  const cells = Array.from({ length: rows }, () => Array.from({ length: columns }, () => ({ text: '' })))
  return {
    type: 'table',
    name: `Table ${rows}×${columns}`,
    width: Math.round(width * scale),
    height: Math.round(height * scale),
    fontSize: Math.max(4, Math.round(cell.fontSize * scale)),
    fill: '#121a2b',
    tableConfig: applyTableStylePreset({ cells, headerRow: rows > 1 }, 'lines'),
  }
}
