import { expect, it } from 'vitest'
import { describeCanvasFormat } from './canvasFormat'
import { groupPagesByFigmaPage } from './pageGroups'

const from = (id: string, figmaPageId: string) => ({
  id,
  figmaSourceInfo: { figmaPageId, figmaPageName: `Page ${figmaPageId}` },
})

it('groups the pages of an imported file, which may alternate, behind those made here', () => {
  const pages = [from('1', 'a'), from('2', 'b'), { id: '3' }, from('4', 'a')]
  expect(groupPagesByFigmaPage(pages)).toEqual([
    { id: '__design__', name: '__design__', pageIds: ['3'] },
    { id: 'a', name: 'Page a', pageIds: ['1', '4'] },
    { id: 'b', name: 'Page b', pageIds: ['2'] },
  ])
  expect(groupPagesByFigmaPage([from('1', 'a')])).toHaveLength(1)
})

it.each([
  [794, 1123, 'A4 Portrait'],
  [1240, 1754, 'A4 Portrait'],
  [3508, 2480, 'A4 Landscape'],
  [559, 794, '{{size}}'],
  [1080, 1350, 'Portrait ({{size}})'],
  [1080, 1080, 'Square (1080×1080) — Instagram Post'],
  [700, 700, 'Square ({{size}})'],
  [321, 208, 'Landscape ({{size}})'],
  [600, 1000, 'Portrait ({{size}})'],
])('calls %i × %i %s', (width, height, name) => {
  expect(describeCanvasFormat(width, height)).toMatchObject({ english: name, values: { size: `${width}×${height}` } })
})
