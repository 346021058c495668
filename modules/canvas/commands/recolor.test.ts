import { expect, it } from 'vitest'
import { pagesReducer } from '~/modules/canvas/document/pagesReducer'
import { usedColors } from '~/modules/canvas/editor/inspector/usedColors'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { recolorDesign } from './recolor'

it('names a colour once, and replaces it wherever it stands, as much as it shines through there', () => {
  const elements: DesignPage['elements'] = [
    { id: 'whole', type: 'rectangle', fill: '#D00000', stroke: 'transparent' },
    { id: 'half', type: 'rectangle', fill: '#d000007f' },
    { id: 'none', type: 'rectangle', fill: '#d0000000' },
    { id: 'words', type: 'text', fill: '#121a2b', content: [{ text: 'Pine', fill: 'rgba(208, 0, 0, 0.5)' }] },
  ]
  const pages: DesignPage[] = [{ id: 'page', name: 'Page', width: 100, height: 100, elements }]
  expect(usedColors(pages)).toEqual(['#d00000', '#121a2b'])
  const [page] = recolorDesign(pages, { '#d00000': '#33483f' }).actions.reduce(pagesReducer, pages)
  expect(page?.elements).toMatchObject([
    { fill: '#33483f', stroke: 'transparent' },
    { fill: '#33483f7f' },
    { fill: '#d0000000' },
    { fill: '#121a2b', content: [{ fill: '#33483f7f' }] },
  ])
})
