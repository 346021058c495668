import { expect, it } from 'vitest'
import { colorOperations } from '~/modules/canvas/editor/colorOperations'
import { openDesign } from '~/modules/canvas/editor/openDesign'
import { contrastOf } from '~/packages/core/brand/brandTheme'
import { codeFields } from '~/shared/drawing/elements/code/codeFields'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { extractDesignColors } from './designColors'
import { fixShapeContrast, fixTextContrast } from './keepReadable'
import { recolorWithPalette } from './recolorWithPalette'

const box = (id: string, fill: string, more: Partial<CanvasElement> = {}): CanvasElement => ({
  id,
  type: 'rectangle',
  x: 0,
  y: 0,
  width: 40,
  height: 40,
  fill,
  ...more,
})
const pageOf = (elements: CanvasElement[], background?: DesignPage['background']): DesignPage => ({
  id: 'page',
  name: 'Page',
  width: 100,
  height: 100,
  elements,
  background,
})

it('counts the plain colours of a page, in gradients, cells and charts too', () => {
  const elements = [
    box('short', '#D00'),
    box('spaced', 'rgb( 0, 0, 0)', { stroke: 'rgb(221, 0, 0)' }),
    box('named', 'tomato'),
    box('pattern', 'url(#dots)', { stroke: '#00AA00' }),
    box('gradient', 'linear-gradient(90deg, #00aa00 0%, rgba(0, 0, 170, 0.5) 100%)'),
    { id: 'table', type: 'table', tableConfig: { cells: [[{ textColor: '#0000aa' }, { textColor: '#0000AA' }]] } },
    {
      id: 'chart',
      type: 'chart',
      chartConfig: {
        kind: 'pie',
        rows: [
          ['', 'Cups'],
          ['A', '1'],
        ],
        colors: ['#dd0000'],
      },
    },
  ] satisfies CanvasElement[]
  expect(extractDesignColors(elements, { type: 'color', color: '#fff' })).toEqual([
    '#DD0000',
    '#0000AA',
    '#00AA00',
    '#FFFFFF',
  ])
})

it('gives each colour the nearest of a palette that is free, and shares them when none is', () => {
  const palette = ['#111111', '#eeeeee', '#cc2200']
  const spread = recolorWithPalette(['#FFFFFF', '#F0F0F0', '#000000', '#BB0000'], palette)
  expect(spread).toEqual({ '#FFFFFF': '#EEEEEE', '#F0F0F0': '#CC2200', '#000000': '#111111', '#BB0000': '#CC2200' })
  expect(recolorWithPalette(['#FFFFFF'], palette, 7)).toEqual(recolorWithPalette(['#FFFFFF'], palette, 7))
  expect(recolorWithPalette(['#FFFFFF'], [])).toEqual({})
})

it('shows a palette without writing anything, and brings the old colours back', () => {
  const elements = [box('wall', '#ffffff'), box('kept', '#ffffff', { locked: true })]
  const design = openDesign([pageOf(elements)])
  const { showPalette, applyPalette, takeBackColors } = colorOperations(design)
  const before = design.store.pages.get()
  showPalette(['#c1440e'])
  expect(
    design.pageLook
      .get()?.(before[0]!)
      .elements.map(({ fill }) => fill),
  ).toEqual(['#c1440e', '#ffffff'])
  expect(design.store.pages.get()).toBe(before)

  expect(applyPalette(['#c1440e'])).toBe(1)
  expect(applyPalette(['#154360'])).toBe(1)
  expect(design.store.find('wall')?.fill).toBe('#154360')
  takeBackColors()
  expect(design.store.pages.get()).toEqual(before)
  design.undo()
  expect(design.store.find('wall')?.fill).toBe('#154360')
})

it('brings the old colours back and leaves what a colleague did meanwhile', () => {
  const design = openDesign([pageOf([box('wall', '#ffffff'), box('cup', '#ffffff')])])
  const { applyPalette, hasPalette, takeBackColors } = colorOperations(design)
  applyPalette(['#c1440e'])
  const [page] = design.store.pages.get()
  const theirs = {
    ...page!,
    elements: [page!.elements[0]!, { ...page!.elements[1]!, fill: '#2ecc71' }, box('new', '#000000')],
  }
  const label = { key: 'editor:history.together', english: 'Collaborative Edit' }
  design.store.applyChange({ label, actions: [{ type: 'ADOPT_PAGES', pages: [theirs] }] }, 'colleague')
  expect(hasPalette()).toBe(true)
  takeBackColors()
  expect(design.store.pages.get()[0]!.elements.map(({ fill }) => fill)).toEqual(['#ffffff', '#2ecc71', '#000000'])
})

it('gives texts a colour that can be read, by what really lies behind them', () => {
  const words = (id: string, more: Partial<CanvasElement> = {}) =>
    box(id, '#f4f4f4', { type: 'text', text: id, ...more })
  const elements: CanvasElement[] = [
    words('on the page'),
    box('photo', '', { type: 'image', x: 50, imageSrc: '/shelf.jpg' }),
    words('on a photo', { x: 50 }),
    box('panel', '#223344', { y: 50 }),
    { id: 'group', type: 'group', x: 0, y: 50, width: 40, height: 40, children: ['in a group'] },
    words('in a group', { parentId: 'group' }),
  ]
  const colors = [
    { value: '#b9563a', role: 'primary' },
    { value: '#33483f', role: 'text' },
  ]
  const fixed = fixTextContrast(pageOf(elements), colors).elements.filter(({ type }) => type === 'text')
  expect(fixed.map(({ fill }) => fill)).toEqual(['#33483f', '#f4f4f4', '#f4f4f4'])
})

it('lets no shape disappear into the one behind it, but leaves grounds and fine shading alone', () => {
  const before = [box('ground', '#ffffff', { width: 100, height: 90 }), box('cup', '#31558c'), box('shade', '#2d4f83')]
  const after = before.map((element) => ({ ...element, fill: '#fafafa' }))
  const [ground, cup, shade] = fixShapeContrast(pageOf(after), [{ value: '#c1440e' }], pageOf(before)).elements
  expect([ground?.fill, shade?.fill]).toEqual(['#fafafa', '#fafafa'])
  expect(contrastOf(`${cup?.fill as string}`, '#fafafa')).toBeGreaterThan(2)
})

it('leaves out colours of a drawing that lie under the colour of its element', () => {
  const code = { ...box('code', '#12483a', codeFields('https://altura.example')), type: 'qrcode' as const }
  expect(extractDesignColors([code]).toSorted()).toEqual(['#12483A', '#FFFFFF'])
})
