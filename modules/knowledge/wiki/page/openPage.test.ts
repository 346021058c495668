import { expect, it, vi } from 'vitest'
import type { StoredBlock } from './blocks'
import { deletion, move } from './blockOperations'
import { idsInOrder } from './blockTree'
import { type BlockChange, createOpenPage, type OpenPage } from './openPage'

/** A page as the database keeps it, for all who have it open. */
function newStore(...texts: string[]) {
  const row = (id: string, text: string, sort_order: number): StoredBlock => ({
    id,
    parent_block_id: null,
    block_type: 'paragraph',
    content: { text },
    version: 1,
    sort_order,
  })
  let rows = texts.map((text, place) => row(text, text, place))
  const write = async (changes: BlockChange[], writer: string) => {
    const saved: StoredBlock[] = []
    const newer: StoredBlock[] = []
    for (const change of changes) {
      const known = rows.find(({ id }) => id === change.id)
      if ('gone' in change) {
        if (known && known.version > change.version && known.writer !== writer) newer.push(known)
        else rows = rows.filter(({ id }) => id !== change.id)
        continue
      }
      const isNewer = known && known.version > change.version && known.writer !== writer
      if (isNewer) newer.push(known)
      const { after, is_moved, ...block } = change
      const place = (rows.find(({ id }) => id === after)?.sort_order ?? -1) + 0.5
      const next: StoredBlock = {
        ...block,
        ...(isNewer && { content: known.content }),
        version: (known?.version ?? 0) + (isNewer ? 0 : 1),
        sort_order: known && !is_moved ? known.sort_order : place,
        writer: isNewer ? known.writer : writer,
      }
      rows = [...rows.filter(({ id }) => id !== change.id), next].toSorted((a, b) => a.sort_order - b.sort_order)
      rows = rows.map((one, sort_order) => ({ ...one, sort_order }))
      saved.push(rows.find(({ id }) => id === change.id) ?? next)
    }
    return { saved, newer }
  }
  return { write, rows: () => rows, texts: () => rows.map(({ content }) => content.text) }
}

const textsIn = (page: OpenPage) => idsInOrder(page.tree).map((id) => page.block(id)?.content.text)
const type = (page: OpenPage, id: string, text: string) => page.saveBlockContent(id, { text })
const newBlock = (page: OpenPage, id: string, afterId: string | null, text = '') =>
  page.perform(
    {
      type: 'create_block',
      blockId: id,
      afterId,
      block: { id, parent_block_id: null, block_type: 'paragraph', content: { text } },
    },
    'New block',
  )

it('loses no letter that is typed while a save is on its way, nor after one that failed', async () => {
  const store = newStore('a')
  const page = createOpenPage(store.rows())
  newBlock(page, 'n', 'a')
  const saving = page.save(async (...sent) => {
    type(page, 'n', 'Hello')
    newBlock(page, 'm', 'n', 'World')
    return store.write(...sent)
  })
  await saving
  expect(store.texts()).toEqual(['a', ''])
  await expect(page.save(() => Promise.reject(new Error('No connection')))).rejects.toThrow()
  expect(page.isTouched()).toBe(true)
  await page.save(store.write)
  expect([store.texts(), page.isTouched()]).toEqual([['a', 'Hello', 'World'], false])
})

it('takes no text of its own for that of a colleague when an answer is lost', async () => {
  const store = newStore('a')
  const page = createOpenPage(store.rows())
  type(page, 'a', 'Hello')
  const lost = page.save(async (...sent) => {
    await store.write(...sent)
    throw new Error('The answer was lost')
  })
  await expect(lost).rejects.toThrow()
  type(page, 'a', 'Help')
  await page.save(store.write)
  expect([store.texts(), textsIn(page)]).toEqual([['Help'], ['Help']])
})

it('keeps both texts when two people write in one block, joined or one below the other', async () => {
  const store = newStore('Fire the kiln')
  const [maya, aiko] = [createOpenPage(store.rows()), createOpenPage(store.rows())]
  const id = 'Fire the kiln'
  type(maya, id, 'Fire the small kiln')
  type(aiko, id, 'Fire the kiln slowly')
  await maya.save(store.write)
  await aiko.save(store.write)
  await aiko.save(store.write)
  maya.receive(store.rows())
  expect([store.texts(), textsIn(maya), textsIn(aiko)]).toEqual(Array(3).fill(['Fire the small kiln slowly']))

  type(maya, id, 'Fire both kilns')
  type(aiko, id, 'Clean the kiln')
  await maya.save(store.write)
  aiko.receive(store.rows())
  await aiko.save(store.write)
  maya.receive(store.rows())
  expect([store.texts(), textsIn(maya), textsIn(aiko)]).toEqual(Array(3).fill(['Fire both kilns', 'Clean the kiln']))
  // What is written on belongs to the own text.
  expect(aiko.takeBeside(id)).toBe(idsInOrder(aiko.tree)[1])
})

it('keeps a block that one deletes while another one writes in it', async () => {
  const store = newStore('a', 'b')
  const [maya, aiko] = [createOpenPage(store.rows()), createOpenPage(store.rows())]
  maya.perform(deletion(maya.tree, 'b'), 'Deleted')
  type(aiko, 'b', 'b, and more')
  await aiko.save(store.write)
  await maya.save(store.write)
  expect([store.texts(), textsIn(maya)]).toEqual(Array(2).fill(['a', 'b, and more']))
  // The other way round it is made anew.
  maya.perform(deletion(maya.tree, 'b'), 'Deleted')
  await maya.save(store.write)
  type(aiko, 'b', 'b, and still more')
  aiko.receive([], [{ id: 'b' }])
  await aiko.save(store.write)
  expect(store.texts()).toEqual(['a', 'b, and still more'])
})

it('follows the order of colleagues, and keeps what is new here at its place', async () => {
  const store = newStore('a', 'b', 'c')
  const [maya, aiko] = [createOpenPage(store.rows()), createOpenPage(store.rows())]
  newBlock(aiko, 'n', 'b', 'n')
  maya.perform(move(maya.tree, 'c', { parentId: null, afterId: null }), 'Moved')
  newBlock(maya, 'x', 'a', 'x')
  await maya.save(store.write)
  aiko.receive(store.rows())
  expect(textsIn(aiko)).toEqual(['c', 'a', 'x', 'b', 'n'])
  await aiko.save(store.write)
  expect(store.texts()).toEqual(['c', 'a', 'x', 'b', 'n'])
})

it('goes back and forth through its steps, and takes back nothing that a colleague wrote', async () => {
  vi.useFakeTimers()
  const store = newStore('a')
  const page = createOpenPage(store.rows())
  type(page, 'a', 'a k')
  type(page, 'a', 'a kiln')
  vi.advanceTimersByTime(700)
  type(page, 'a', 'a kiln is hot')
  newBlock(page, 'n', 'a')
  type(page, 'n', 'Careful')
  vi.useRealTimers()
  expect(page.history.get().done.map(({ description }) => description)).toEqual([
    'Writing',
    'Writing',
    'New block',
    'Writing',
  ])
  page.jumpToUndoIndex(1)
  expect(textsIn(page)).toEqual(['a kiln'])
  page.jumpToRedoIndex(0)
  expect(textsIn(page)).toEqual(['a kiln is hot', 'Careful'])
  await page.save(store.write)

  const colleague = createOpenPage(store.rows())
  type(colleague, 'a', 'Now a kiln is hot')
  await colleague.save(store.write)
  page.receive(store.rows())
  page.jumpToUndoIndex(0)
  expect(textsIn(page)).toEqual(['Now a'])
})

it('brings back what a closed browser had not saved', async () => {
  const store = newStore('a', 'b')
  const page = createOpenPage(store.rows())
  type(page, 'a', 'a and more')
  newBlock(page, 'n', 'a', 'new')
  page.perform(deletion(page.tree, 'b'), 'Deleted')
  // The last save arrived, but nobody was there any more to hear of it.
  const unsaved = structuredClone(page.unsaved())
  await page.save(store.write)
  const again = createOpenPage(store.rows())
  again.restore(unsaved)
  expect(textsIn(again)).toEqual(['a and more', 'new'])
  await again.save(store.write)
  expect(store.texts()).toEqual(['a and more', 'new'])
})
