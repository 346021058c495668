/*
 * Tests what becomes of texts that one person deletes or takes back while another writes in them.
 * Each test opens the same design twice, lets both sides work apart, and exchanges their documents
 * with `meet`, which also demands that both end up with equal pages. What was said in the texts is
 * then compared, so a lost or doubled word shows.
 */
import { expect, it } from 'vitest'
import { applyUpdate, Doc, encodeStateAsUpdate } from 'yjs'
import { openDesign, type Refusal } from '~/modules/canvas/editor/openDesign'
import { text } from '~/packages/core/text'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { bindDesign } from './bindDesign'
import { withLost, writtenBetween } from './lostWork'
import { fillDesign } from './sharedPages'

const label = text('editor:history.change', 'Change')
const pageOf = (elements: CanvasElement[], id = 'p'): DesignPage => ({
  id,
  name: id,
  width: 400,
  height: 300,
  elements,
})
const words = (id: string, said: string): CanvasElement => ({ id, type: 'text', text: said, content: [{ text: said }] })

/** Two pages that have the same design open, and hear of each other when they meet. */
function twoPages(pages: DesignPage[]) {
  // Both sides start from the update of one filled document, so they share the same records.
  // Filled separately, yjs would take the contents for different insertions and keep both when
  // merging.
  const filled = new Doc()
  filled.clientID = 0
  filled.transact(() => fillDesign(filled, { pages, metadata: {} }))
  const people = [0, 1].map(() => {
    const refused: Refusal[] = []
    const design = openDesign(pages, { onRefused: (why) => refused.push(why) })
    const ydoc = new Doc()
    applyUpdate(ydoc, encodeStateAsUpdate(filled))
    bindDesign(design, ydoc, 'design')
    const run = (action: object) => {
      // The action comes after the default page id and may therefore name another page.
      design.run({ label, actions: [{ pageId: 'p', ...action } as never] })
      design.settle()
    }
    return {
      design,
      ydoc,
      refused,
      add: (...elements: CanvasElement[]) => run({ type: 'ADD_ELEMENT', elements }),
      remove(id: string) {
        const element = design.store.find(id)
        if (element) run({ type: 'REMOVE_ELEMENT', elementIds: [id], elements: [element] })
      },
      write: (id: string, said: string) =>
        run({ type: 'UPDATE_ELEMENT', elementId: id, prev: {}, next: { text: said, content: [{ text: said }] } }),
      said: () => design.store.pages.get().flatMap(({ elements }) => elements.map((one) => one.text)),
    }
  })
  const [ada, bo] = [people[0]!, people[1]!]
  const meet = () => {
    // Both states are taken before either is applied, so each side receives what the other had
    // while apart. Sending whole states again and again does no harm, as yjs skips what it already
    // knows.
    const updates = [encodeStateAsUpdate(ada.ydoc), encodeStateAsUpdate(bo.ydoc)]
    applyUpdate(ada.ydoc, updates[1]!)
    applyUpdate(bo.ydoc, updates[0]!)
    expect(ada.design.store.pages.get()).toEqual(bo.design.store.pages.get())
    return ada.said()
  }
  return { ada, bo, meet }
}

it('keeps what a colleague writes in a text while its making or its deletion is taken back', () => {
  const { ada, bo, meet } = twoPages([pageOf([words('old', 'Clay')])])
  bo.add(words('new', 'Glaze'))
  expect(meet()).toEqual(['Clay', 'Glaze'])
  bo.design.undo()
  bo.remove('old')
  ada.write('new', 'Glaze of Ada')
  ada.write('old', 'Clay of Ada')
  // Ada writes in a text whose making was undone and in one that was removed; neither comes back
  // by that alone.
  expect(meet()).toEqual([])
  // Takes back the removal of "old", which returns with the words Ada wrote while it was gone.
  bo.design.undo()
  expect(meet()).toEqual(['Clay of Ada'])

  bo.add(words('third', 'Kiln'))
  meet()
  bo.design.undo()
  ada.write('third', 'Kiln of Ada')
  // Redo brings the text back with Ada's words and not with those it was first made with.
  bo.design.redo()
  expect(meet()).toEqual(['Clay of Ada', 'Kiln of Ada'])
  // A colleague has deleted it and brought it back: its making can still be taken back.
  ada.remove('third')
  ada.design.undo()
  meet()
  bo.design.undo()
  expect(meet()).toEqual(['Clay of Ada'])
})

it('brings a page back with what was written on it', () => {
  const { ada, bo, meet } = twoPages([pageOf([words('old', 'Clay')]), pageOf([], 'q')])
  // Only the empty page "q" is left after this, hence no words at all when they meet.
  bo.design.run({ label, actions: [{ type: 'REMOVE_PAGE', pageId: 'p' }] })
  ada.write('old', 'Clay of Ada')
  expect(meet()).toEqual([])
  bo.design.undo()
  expect(meet()).toEqual(['Clay of Ada'])
})

it('lets whoever wrote in what was deleted meanwhile bring it back, for all', async () => {
  const { ada, bo, meet } = twoPages([pageOf([words('a', 'Clay'), words('b', 'Glaze'), words('c', 'Kiln')])])
  const start = ada.design.store.pages.get()
  ada.write('b', 'Glaze of Ada')
  const written = ada.design.store.pages.get()
  // Compares the pages before and after Ada's writing and gives the ids of what she wrote in, here
  // just "b".
  const lost = new Set(writtenBetween(start, written))
  expect([...lost]).toEqual(['b'])
  bo.write('b', 'My Glaze')
  bo.remove('b')
  expect(meet()).toEqual(['Clay', 'Kiln'])
  ada.write('a', 'Clay of Ada')
  const now = ada.design.store.pages.get()
  // Puts "b" back among the pages as they are now, between "a" and "c", which is why it is taken
  // from index 1 and added there.
  const [back] = withLost(now, written, lost)
  ada.design.restore({
    label,
    actions: [{ type: 'ADD_ELEMENT', pageId: 'p', elements: [back!.elements[1]!], atIndex: 1 }],
  })
  // `bindDesign` reads a page with returning elements again in a microtask, which has to run
  // before the two sides are compared.
  await Promise.resolve()
  // "My " from Bo and " of Ada" from Ada both survive, although the restored element carried only
  // "Glaze of Ada": the shared text merges the two edits.
  expect(meet()).toEqual(['Clay of Ada', 'My Glaze of Ada', 'Kiln'])
})

it('takes nothing away by undo while a colleague works on it, and ends the writing in what is gone', () => {
  const { ada, bo, meet } = twoPages([pageOf([])])
  bo.add(words('new', 'Glaze'))
  meet()
  const lock = { userId: 'ada', userName: 'Ada', color: 'red' }
  // While "new" is held by Ada, Bo's undo is refused as a whole: the text stays and the refusal
  // names the lock.
  bo.design.held.set(new Map([['new', lock]]))
  bo.design.undo()
  expect([bo.said(), bo.refused]).toEqual([['Glaze'], [{ by: lock, what: undefined }]])
  bo.design.held.set(new Map())
  // Ada is editing but no longer holds the text for Bo, so his undo goes through and her editing
  // state must be emptied when the deletion arrives.
  ada.design.update({ editingId: 'new' })
  bo.design.undo()
  meet()
  expect(ada.design.state.get().editingId).toBeUndefined()
})
