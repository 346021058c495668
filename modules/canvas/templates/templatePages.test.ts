import { expect, it } from 'vitest'
import { sizeNameGroup } from './sizeNameGroup'
import { fittedPage, photoLayouts, photoPage } from './templatePages'

it('puts a template into the middle of another size, with its groups as they are', () => {
  const page = {
    id: 'p',
    name: 'Square',
    width: 1080,
    height: 1080,
    elements: [
      { id: 'g', type: 'group' as const, x: 100, y: 100, width: 200, height: 200, children: ['in'] },
      { id: 'in', type: 'rectangle' as const, parentId: 'g', x: 0, y: 0, width: 200, height: 200, strokeWidth: 2 },
    ],
  }
  expect(fittedPage(page, { width: 1920, height: 1080 }).elements).toMatchObject([
    { x: 520, y: 100 },
    { x: 0, y: 0 },
  ])
  const [group, member] = fittedPage(page, { width: 540, height: 1080 }).elements
  expect(group).toMatchObject({ x: 50, y: 320, width: 100 })
  expect(member).toMatchObject({ x: 0, width: 100, strokeWidth: 1 })
  expect(member).not.toHaveProperty('fontSize')
})

it('makes a place for each photo, all within the page', () => {
  const size = { width: 1200, height: 600 }
  for (const layout of photoLayouts) {
    const { elements } = photoPage(size, layout)
    expect(elements.map(({ name }) => name)).toEqual(layout.slots.map((_, at) => `Image Placeholder ${at + 1}`))
    for (const { x = 0, y = 0, width = 0, height = 0 } of elements) {
      expect(Math.min(x, y, width, height)).toBeGreaterThan(0)
      expect(x + width).toBeLessThan(size.width)
      expect(y + height).toBeLessThan(size.height)
    }
  }
})

it.each([
  ['Facebook banner', 'socialmedia'],
  ['A4 Portrait', 'documents'],
  ['Wedding card', 'individual'],
  ['Menu', null],
  [undefined, null],
])('finds the group of %s', (name, group) => expect(sizeNameGroup(name)).toBe(group))
