import { expect, it } from 'vitest'
import { contrastOf } from '~/packages/core/brand/brandTheme'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { brandScheme, colorSchemes } from './colorSchemes'
import { diagramKinds } from './diagramKinds'
import { linearProcess, orgChart, swot, timeline, venn } from './diagramLayouts'

const [scheme] = colorSchemes
const words = ['One', 'Two', 'Three', 'Four', 'Five', 'Six', 'Seven', 'Eight', 'Nine', 'Ten']
const named = (parts: CanvasElement[]) => Object.fromEntries(parts.map((part) => [part.name ?? part.type, part]))
const drawn = (layout: typeof venn, count: number) => named(layout(words.slice(0, count), scheme!, 0, 0))

it.each(diagramKinds)('draws $id as one element whose words stay within their shapes', ({ layout, picture }) => {
  for (const count of [1, 2, 5, 10]) {
    const items = words.slice(0, count).map((word) => `${word} with a few more words`)
    const parts = layout(items, scheme!, 500, 500)
    const container = parts.at(-1)!
    expect(container.type).toBe('diagram')
    expect(container.children).toEqual(parts.slice(0, -1).map(({ id }) => id))
    expect(new Set(parts.map(({ id }) => id)).size).toBe(parts.length)
    for (const { x, y, width, height, parentId } of parts.slice(0, -1)) {
      expect(parentId).toBe(container.id)
      expect([x, y, width, height].every((value) => Number.isFinite(value) && value! >= -0.01)).toBe(true)
      expect(x! + width!).toBeLessThanOrEqual(container.width! + 0.01)
    }
    expect(JSON.stringify(picture(items, scheme!))).not.toMatch(/NaN|Infinity|null/)
  }
})

it('follows the number of items with its sizes', () => {
  expect(drawn(linearProcess, 10).r0).toMatchObject({ width: 120 })
  expect(drawn(linearProcess, 3).r0).toMatchObject({ width: 220 })
  expect(drawn(timeline, 6)).toMatchObject({ line: { width: 1100 }, card0: { width: 137.5 } })
  expect(drawn(timeline, 1)).toMatchObject({ line: { width: 250 }, diagram: { x: -125, y: -108 } })
  expect(drawn(orgChart, 2)).not.toHaveProperty('barH')
  expect(Object.keys(drawn(orgChart, 1))).toEqual(['root', 'rootTxt', 'stemV', 'diagram'])
  expect([1, 2, 3, 4].map((count) => 'c2' in drawn(venn, count))).toEqual([true, false, true, true])
  expect(drawn(swot, 2)).toMatchObject({ r3: { width: 280 }, t3: { text: '' } })
})

it('writes on colours of a brand so that it can be read', () => {
  const ofBrand = brandScheme(['#fff3b0', '#33483f', '#e8dcc8'])!
  for (const { layout } of diagramKinds) {
    const parts = named(layout(words.slice(0, 3), ofBrand, 0, 0))
    const [ground, label] = [parts.r0, parts.t0]
    if (ground && label) expect(contrastOf(`${ground.fill as string}`, `${label.fill as string}`)).toBeGreaterThan(4.4)
  }
  expect(brandScheme(['#fff3b0'])).toBeUndefined()
})
