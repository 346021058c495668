import { expect, it } from 'vitest'
import { applyUpdate, Doc, encodeStateAsUpdate } from 'yjs'
import { applyBrandChange } from '~/packages/core/brand/brandUses'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { agreedPages, joinPages } from './joinPages'
import { orderOf } from '~/packages/core/designs/sharedDesign'
import { fillDesign, readPages, writePages } from './sharedPages'

const shape = (id: string, more: Partial<CanvasElement> = {}): CanvasElement => ({
  id,
  type: 'rectangle',
  x: 0,
  ...more,
})
const page = (elements: CanvasElement[], id = 'one'): DesignPage => ({
  id,
  name: id,
  width: 400,
  height: 300,
  elements,
})
const headline: CanvasElement = {
  id: 'text',
  type: 'text',
  text: 'Six colours & clay',
  content: [{ text: 'Six colours & clay' }],
}

/** Two people who have opened the same stored design, each with what they see of it. */
function twoPeople(pages: DesignPage[]) {
  const open = () => {
    const ydoc = new Doc()
    const filled = new Doc()
    filled.clientID = 0
    filled.transact(() => fillDesign(filled, { pages, metadata: {} }))
    applyUpdate(ydoc, encodeStateAsUpdate(filled))
    let seen = pages
    return {
      ydoc,
      pages: () => seen,
      look: () => (seen = readPages(ydoc, seen)),
      change(next: (pages: DesignPage[]) => DesignPage[]) {
        const after = next(seen)
        ydoc.transact(() => writePages(ydoc, seen, after))
        seen = after
      },
    }
  }
  const [ours, theirs] = [open(), open()]
  const meet = () => {
    const [ourUpdate, theirUpdate] = [encodeStateAsUpdate(ours.ydoc), encodeStateAsUpdate(theirs.ydoc)]
    applyUpdate(ours.ydoc, theirUpdate)
    applyUpdate(theirs.ydoc, ourUpdate)
    const seen = [ours.look(), theirs.look()]
    expect(seen[0]).toEqual(seen[1])
    return seen[0]!
  }
  return { ours, theirs, meet }
}

const changed = (id: string, fields: Partial<CanvasElement>) => (pages: DesignPage[]) =>
  pages.map((each) => ({
    ...each,
    elements: each.elements.map((element) => (element.id === id ? { ...element, ...fields } : element)),
  }))

it('is there once for two people who open it at the same time, and keeps every record that nobody changes', () => {
  const stored = [page([shape('a'), headline]), page([shape('b')], 'two')]
  const { ours, theirs, meet } = twoPeople(stored)
  expect(meet()).toBe(ours.pages())
  expect(ours.pages()).toEqual(stored)
  theirs.change(changed('a', { x: 5 }))
  const [first, second] = meet()
  expect(first?.elements).toEqual([shape('a', { x: 5 }), headline])
  expect(first?.elements[1]).toBe(headline)
  expect(second).toBe(stored[1])
})

it('keeps what two people write into cells of one table, and a row that comes between them', () => {
  const table = (...rows: string[][]) => ({ tableConfig: { cells: rows.map((row) => row.map((text) => ({ text }))) } })
  const { ours, theirs, meet } = twoPeople([
    page([shape('t', { type: 'table', ...table(['Pine', 'Sand'], ['', '']) })]),
  ])
  ours.change(changed('t', table(['', 'Sand'], ['', ''])))
  theirs.change(changed('t', table(['Pine', 'Sand'], ['', 'Clay'])))
  expect(meet()[0]?.elements[0]).toMatchObject(table(['', 'Sand'], ['', 'Clay']))
  ours.change(changed('t', table(['', 'Sand'], ['New', 'row'], ['', 'Clay'])))
  expect(meet()[0]?.elements[0]).toEqual(
    shape('t', { type: 'table', ...table(['', 'Sand'], ['New', 'row'], ['', 'Clay']) }),
  )
})

it('keeps what two people write into one text, and their other changes to the same elements', () => {
  const { ours, theirs, meet } = twoPeople([page([headline, shape('a'), shape('b', { fill: 'red' })])])
  const write = (text: string) => changed('text', { text, content: [{ text }] })
  ours.change(write('Sixty colours & clay'))
  theirs.change(write('Six colours & clay for you'))
  ours.change((pages) =>
    changed('b', { parentId: 'group', x: 2 })(pages).map((each) => ({
      ...each,
      elements: [...each.elements, { id: 'group', type: 'group', x: 40, children: ['b'] }],
    })),
  )
  theirs.change(changed('b', { fill: 'blue' }))
  // Moved at the same moment, it lies either in the group or where it was moved to, never at a mixture of both.
  ours.change(changed('a', { parentId: 'group', x: 1 }))
  theirs.change(changed('a', { x: 300 }))
  const [{ elements } = page([])] = meet()
  expect(elements.map(({ id }) => id)).toEqual(['text', 'a', 'b', 'group'])
  expect(elements[0]).toMatchObject({ text: 'Sixty colours & clay for you' })
  expect([{ parentId: 'group', x: 1 }, { x: 300 }]).toContainEqual({
    parentId: elements[1]?.parentId,
    x: elements[1]?.x,
  })
  expect(elements[2]).toMatchObject({ parentId: 'group', x: 2, fill: 'blue' })
})

it('puts elements and pages in one order for all, whoever moves, adds and deletes at the same time', () => {
  const ids = ['a', 'b', 'c', 'd', 'e']
  const { ours, theirs, meet } = twoPeople([page(ids.map((id) => shape(id))), page([], 'two')])
  const ordered = (order: string) => (pages: DesignPage[]) =>
    pages.map((each) => ({
      ...each,
      elements: each.elements.length
        ? order.split('').map((id) => each.elements.find((one) => one.id === id) ?? shape(id))
        : [],
    }))
  ours.change(ordered('bcdea'))
  theirs.change(ordered('acxde'))
  theirs.change((pages) => [page([], 'zero'), ...pages.toReversed()])
  const [zero, two, one] = meet()
  expect([zero?.id, two?.id, one?.id]).toEqual(['zero', 'two', 'one'])
  expect(one?.elements.map(({ id }) => id).join('')).toBe('cxdea')
  // Only what moved was written.
  expect(orderOf(ours.ydoc, 'one').length).toBe(5)
})

it('sends little more than what was written', () => {
  const long = { ...headline, richText: `<div>${'Glaze '.repeat(400)}</div>` }
  const { ours } = twoPeople([page([long])])
  const sent: Uint8Array[] = []
  ours.ydoc.on('update', (update: Uint8Array) => sent.push(update))
  const words = 'for all shops in Norway '.repeat(10)
  ours.change(changed('text', { richText: long.richText.replace('</div>', `${words}</div>`), text: 'as above' }))
  expect(sent.reduce((sum, { length }) => sum + length, 0)).toBeLessThan(words.length * 1.5)
})

it('brings together what two people did without hearing of each other', () => {
  const write = (text: string) => changed('text', { text, content: [{ text }] })
  const before = [page([headline, shape('a'), shape('b'), { ...headline, id: 'note' }])]
  // A save that was never answered had brought one change to both.
  const shared = changed('note', { text: 'Six colours, one clay', content: [{ text: 'Six colours, one clay' }] })(
    before,
  )
  const ours = changed('a', { fill: 'red' })(write('Sixty colours & clay')(shared))
  const theirs = changed('a', { x: 9 })(write('Six colours & clay for you')(shared)).map((each) => ({
    ...each,
    elements: [...each.elements.filter(({ id }) => id !== 'b'), shape('c')],
  }))
  const [joined] = joinPages(before, changed('b', { x: 4 })(ours), theirs)
  expect(joined?.elements).toMatchObject([
    { text: 'Sixty colours & clay for you' },
    { id: 'a', fill: 'red', x: 9 },
    { text: 'Six colours, one clay' },
    { id: 'c' },
  ])
})

it('writes new words of the brand once that came to the open design and to the stored one', () => {
  const source = { brandAssetId: 'care', brandAssetSnapshot: 'Hello\nWorld' }
  const before = [page([{ ...headline, ...source, text: 'Hello\nWorld', content: undefined }])]
  const words = 'Hello\nWorld\nThird line'
  const theirs = applyBrandChange(before, { texts: { care: words } }, (markup) => markup)
  // Only a browser can measure how high the text is now.
  const ours = changed('text', { height: 182 })(theirs)
  const [joined] = joinPages(before, ours, theirs)
  expect(joined?.elements).toMatchObject([{ text: words, height: 182 }])
})

it('keeps what two people had written together once when both bring it to a newer version', () => {
  const write = (text: string) => changed('text', { text, content: [{ text }] })
  const newer = [page([headline, shape('a', { fill: 'blue' })])]
  const note = (text: string) => ({ ...headline, id: 'note', text, content: [{ text }] })
  const add = (text: string) => (pages: DesignPage[]) =>
    pages.map((each) => ({ ...each, elements: [...each.elements, note(text)] }))
  // The first one is back already and has written on; the second had typed elsewhere what nobody else has seen.
  const theirs = add('Six cups, one clay')(write('Six colours & clay for you and me')(newer))
  const ours = add('Six cups')(write('Yes: Six colours & clay for you')(newer))
  const [joined] = joinPages(agreedPages(newer, ours, theirs), ours, theirs)
  const texts = joined?.elements.map(({ text, fill }) => text ?? fill)
  expect(texts).toEqual(['Yes: Six colours & clay for you and me', 'blue', 'Six cups, one clay'])
})
