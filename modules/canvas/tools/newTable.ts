import { applyTableStylePreset } from '~/shared/drawing/elements/table/tableStyles'
import type { Box, NewElement } from '~/shared/drawing/page/element'

/** Three columns and rows, as large as can be read on the page. */
export function newTable(page: Box): NewElement {
  const fontSize = Math.max(8, Math.round(Math.min(page.width, page.height) * 0.025))
  const cells = Array.from({ length: 3 }, () => [{ text: '' }, { text: '' }, { text: '' }])
  return {
    type: 'table',
    name: 'Table',
    width: Math.round(page.width * 0.5),
    height: fontSize * 9,
    fontSize,
    fill: '#121a2b',
    tableConfig: applyTableStylePreset({ cells, headerRow: true }, 'lines'),
  }
}
