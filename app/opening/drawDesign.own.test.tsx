import { renderToStaticMarkup } from 'react-dom/server'
import { rolldown } from 'rolldown'
import { beforeAll, expect, it, vi } from 'vitest'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { StaticPageView } from '~/shared/drawing/page/StaticPageView'
import type { Design } from '~/shared/drawing/stored/design'
import { pagesOf } from '~/shared/drawing/stored/pagesOf'
import { drawingOptions } from '~/tools/firstDrawing'

const fade = 'linear-gradient(90deg, #ff0000 0%, #0000ff 100%)'
const path = 'M0 0 L100 0 L50 100 Z'
const rgb = (r: number, b: number) => ({ type: 'rgb' as const, r, g: 0, b })
const stops = [
  { offset: 0, color: rgb(1, 0) },
  { offset: 1, color: rgb(0, 1) },
]
const vignette = { enabled: true, size: 40, feather: 20, color: '#000000', opacity: 50 }
const src = '/images/cup.webp'
/** One of each kind, with looks that React writes in ways of its own. */
const drawn: Partial<CanvasElement>[] = [
  { type: 'rectangle', fill: '#a5d8ff', stroke: '#1e1e1e', strokeWidth: 2 },
  { type: 'rectangle', fill: fade, opacity: 50, rotation: 30, shadow: { enabled: true, offsetX: 2, blur: 4 } },
  { type: 'rectangle', imageSrc: src, text: 'Cup & "saucer"' },
  { type: 'circle', fill: '#00ff00', shadow: { enabled: true, inset: true, offsetY: 2, blur: 4 } },
  { type: 'svg-path', svgPathData: path, svgViewBox: '0 0 100 100', fill: fade },
  { type: 'svg-path', svgPathData: path, fill: { type: 'linear', x1: 0, y1: 0, x2: 1, y2: 1, stops } },
  { type: 'icon', svgContent: `<svg viewBox="0 0 9 9"><path d="${path}" stroke-width="2"/></svg>` },
  { type: 'image', imageSrc: src, alt: 'A cup', imageCrop: { enabled: true, scale: 150, offsetX: 10 } },
  { type: 'image', imageSrc: src, adjustments: { vignette }, imageFlipH: true },
  { type: 'clip-frame' },
  { type: 'video' },
  { type: 'text', text: 'Glaze <slowly>', fontSize: 20, fontWeight: '700', letterSpacing: 2, lineHeight: 1.5 },
  { type: 'text', richText: 'Two <b style="color: red">cups</b><br>here<script>run()</script>', textAlign: 'justify' },
  { type: 'text', richText: 'One<br>Two', listType: 'ordered' },
  { type: 'text', text: 'Marked', textBackgroundColor: '#ffff00', verticalAlign: 'super' },
  { type: 'text', text: 'Around the rim', textPath: 'arc-up', textPathCurvature: 50 },
  { type: 'table', tableConfig: { cells: [[{ text: 'Cup' }, { text: '12' }]], headerRow: true, borderWidth: 1 } },
  { type: 'sticky', text: 'Fire on Friday', fill: '#ffec99' },
  { type: 'section', name: 'Kiln', fill: '#eeeeee' },
  {
    type: 'connector',
    connectorPoints: [
      { x: 0, y: 0 },
      { x: 80, y: 60 },
    ],
    stroke: '#000000',
    connectorToHead: 'triangle-arrow',
  },
  { type: 'group' },
]

const asParsed = (markup: string) => {
  const place = document.createElement('div')
  place.innerHTML = markup
  // React asks for images ahead.
  return place.querySelector('.isolate')?.outerHTML ?? ''
}
/** Names that a drawing gives to its own parts. */
const unnamed = (markup: string) => markup.replace(/first-\d+|_R_\w*_/g, 'part')

let script = ''
beforeAll(async () => {
  const bundle = await rolldown({
    ...drawingOptions,
    input: 'app/opening/drawDesign.tsx',
    tsconfig: 'tsconfig.json',
    transform: { define: { 'import.meta.env': '{}' } },
  })
  script = (await bundle.generate({ format: 'iife' })).output[0].code
})

let count = 0
/** What the page document shows of a design with one element. */
async function open(look: (typeof drawn)[number]) {
  const element = { id: 'element', x: 10, y: 10, width: 100, height: 80, ...look }
  const pages = [{ id: 'page', name: 'Page 1', width: 400, height: 300, elements: [element] }]
  const design = { id: `design-${(count += 1)}`, name: 'Cups', content: { pages } } as unknown as Design
  document.body.innerHTML = '<div id="root"><div class="boot-frame"></div></div>'
  window.__zorvexOpenedDesign = Promise.resolve(Response.json(design))
  // oxlint-disable-next-line typescript/no-implied-eval -- as the page document runs it
  new Function(script)()
  await vi.waitFor(() => expect(window.__zorvexFirstPicture?.id).toBe(design.id))
  return { design, shown: document.querySelector('#root .isolate')?.outerHTML ?? '' }
}

it('draws a design before React is here as React draws it', async () => {
  for (const look of drawn) {
    const { design, shown } = await open(look)
    const { elements = [] } = pagesOf(design)[0] ?? {}
    const page = renderToStaticMarkup(<StaticPageView elements={elements} canvasWidth={400} canvasHeight={300} />)
    expect.soft(unnamed(shown), look.type).toBe(unnamed(asParsed(page)))
  }
})

it('lets no value of a design bring along other looks', async () => {
  const { shown } = await open({
    type: 'rectangle',
    fill: 'red;position:fixed;background:url(https://example.com/seen)',
  })
  expect(shown).not.toMatch(/fixed|example/)
})
