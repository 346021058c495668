import { expect, it } from 'vitest'
import { createStageView } from '~/modules/canvas/stage/stageView'
import { newChart } from '~/modules/canvas/charts/chartElement'
import { newTable } from '~/modules/canvas/tools/newTable'
import { elementOperations } from './elementOperations'
import { openDesign } from './openDesign'

const page = (id: string, ...ids: string[]) => {
  const elements = ids.map((element) => ({ id: element, type: 'rectangle' as const }))
  return { id, name: id, width: 100, height: 100, elements }
}

it('reaches elements of every page, and puts what took a while where it was begun', () => {
  const design = openDesign([page('first', 'a'), page('second', 'b', 'c')])
  const { store, state } = design
  const editor = elementOperations(createStageView(design))
  const place = editor.placeNow()
  design.update({ pageId: 'second', selectedIds: ['b'] })

  const picture = editor.guardedAddElement('image', { width: 20, height: 20 }, place)
  expect(store.page('first')?.elements).toEqual([expect.objectContaining({ id: 'a' }), picture])
  expect(state.get()).toMatchObject({ pageId: 'second', selectedIds: ['b'] })
  expect(editor.guardedUpdateElement('a', { fill: 'red' })).toBe(true)
  expect(store.find('a')).toMatchObject({ fill: 'red' })

  editor.deleteElements(['a', 'b'])
  expect(store.pages.get().map(({ elements }) => elements.map(({ id }) => id))).toEqual([[picture?.id], ['c']])
  design.undo()
  expect(store.find('a') && store.find('b')).toBeTruthy()
})

it('adds a text with what is written into it as one step', () => {
  const design = openDesign([page('first', 'a')])
  const editor = elementOperations(createStageView(design))
  editor.addToWrite('text', { text: 'Heading', width: 40, height: 10 })
  const { editingId = '' } = design.state.get()
  expect(design.history.get().undo).toBe('Add')
  editor.guardedUpdateElement('a', { fill: 'red' })
  design.undo()
  expect(design.store.find(editingId)?.text).toBe('Heading')
  design.undo()
  expect([design.store.find(editingId), design.history.get().undo]).toEqual([undefined, undefined])
})

it('puts a new text below those that it would cover, where the page has room', () => {
  const editor = elementOperations(createStageView(openDesign([page('first')])))
  const add = () => editor.guardedAddElement('text', { width: 60, height: 20 })
  const places = [add(), add(), add()].map((added) => [added?.x, added?.y])
  expect(places).toEqual([[20, 40], [20, 65], expect.not.arrayContaining([65])])
})

it('changes nothing where the browser can’t draw it', () => {
  const design = openDesign([page('first', 'a')])
  const editor = elementOperations(createStageView(design))
  const before = design.store.pages.get()
  design.update({ cannotDraw: true })
  editor.guardedAddElement('rectangle', {})
  editor.deleteElements(['a'])
  expect(design.store.pages.get()).toBe(before)
})

it('begins tables and charts so that they can be read on a dark page, and leaves colours that were chosen', () => {
  const dark = { ...page('first'), background: { type: 'color' as const, color: '#14171f' } }
  const editor = elementOperations(createStageView(openDesign([dark])))
  const { type, ...fields } = newTable({ x: 0, y: 0, width: 100, height: 100 })
  expect(editor.guardedAddElement(type, fields)?.fill).toBe('#ffffff')
  const { type: chart, ...numbers } = newChart('column', dark)
  expect(editor.guardedAddElement(chart, numbers)?.chartSvgContent).toContain('fill="#ffffff">Sales')
  expect(editor.guardedAddElement('text', { text: 'Hi', fill: '#b9563a' })?.fill).toBe('#b9563a')
})
