import { expect, it } from 'vitest'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { createDwellClock } from '~/modules/create/services/visitors/dwellClock'
import { buildPresenterScreens, normalizeSharedDesign, screenAt } from '~/modules/create/services/visitors/sharedDesign'

const frame = (id: string, x: number, y: number, more: Partial<CanvasElement> = {}): CanvasElement => {
  return { id, type: 'frame', x, y, width: 100, height: 50, ...more }
}
const page = (id: string, ...elements: CanvasElement[]) => ({ id, name: id, width: 400, height: 300, elements })

it('shows a page whole, or its frames from top to bottom', () => {
  const flat = frame('flat', 0, 0, { width: 0 })
  const inner = frame('inner', 0, 0, { parentId: 'a' })
  const pages = [
    page('one', frame('a', 0, 0), frame('rows', 0, 90, { autoLayout: { layoutMode: 'VERTICAL' } }), flat, inner, {
      ...flat,
      type: 'image',
      width: 9,
    }),
    page('two', frame('c', 0, 90), frame('b', 200, 0), frame('a', 0, 0, { type: 'section' })),
  ]
  const screens = buildPresenterScreens(pages)
  expect(screens.map(({ key }) => key)).toEqual(['one', 'two:a', 'two:b', 'two:c'])
  expect(screens[2]).toMatchObject({ key: 'two:b', pageIndex: 1, frame: { x: 200, y: 0, width: 100, height: 50 } })
  expect(screenAt(screens, pages, 'two', { x: 250, y: 20 })?.key).toBe('two:b')
  expect(screenAt(screens, pages, 'two', { x: 390, y: 290 })?.key).toBe('two:a')
})

it.each([
  ['a list', [page('one')], ['one']],
  ['an object with a list', { pages: [page('one')] }, ['one']],
  ['the text of such an object', JSON.stringify({ pages: [page('one')] }), ['one']],
  ['a text that is none', 'pages', []],
  ['nothing', null, []],
])('reads the pages of a design from %s', (_, pages_json, ids) => {
  const design = normalizeSharedDesign({ id: 'deck', name: 'Deck', pages_json })
  expect(design.pages_json.map(({ id }) => id)).toEqual(ids)
  expect(design).toMatchObject({ canvas_width: 0, content_storage_key: null })
})

it('counts the time of each screen once, and none while nobody looks', () => {
  const clock = createDwellClock()
  clock.look('a', 0)
  clock.look('b', 3000.4)
  clock.look('a', 3800)
  clock.look(null, 5000)
  expect(clock.take(90_000)).toEqual([{ page_id: 'a', dwell_ms: 4200 }])
  clock.look('b', 100_000)
  expect(clock.take(100_500)).toEqual([])
  expect(clock.take(101_700)).toEqual([{ page_id: 'b', dwell_ms: 1200 }])
})
