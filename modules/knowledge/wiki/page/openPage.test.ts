import { expect, it, vi } from 'vitest'
import type { StoredBlock } from './blocks'
import { indent, joinBack, splitBlock } from './blockCommands'
import { deletion, move } from './blockOperations'
import { idsInOrder } from './blockTree'
import { type BlockChange, createOpenPage, type OpenPage } from './openPage'

const isEqual = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b)

/** A page as the database keeps it, for all who have it open. It tells them what changed, one change after the other. */
function newStore(...texts: string[]) {
  const rows = new Map<string, StoredBlock>()
  const listeners = new Set<(row: StoredBlock, isGone: boolean) => void>()
  let clock = 0
  const time = () => new Date(1e12 + clock++).toISOString()
  const below = (parentId: string | null) =>
    [...rows.values()]
      .filter((row) => row.parent_block_id === parentId)
      .toSorted((a, b) => a.sort_order - b.sort_order || (a.created_at ?? '').localeCompare(b.created_at ?? ''))
  for (const [sort_order, text] of texts.entries()) {
    const block = { id: text, parent_block_id: null, block_type: 'paragraph', content: { text } }
    rows.set(text, { ...block, version: 1, sort_order, created_at: time() })
  }

  async function write(changes: BlockChange[], writer: string) {
    const changed = new Set<string>()
    const gone: StoredBlock[] = []
    const saved: StoredBlock[] = []
    const newer: StoredBlock[] = []
    const put = (row: StoredBlock) => {
      rows.set(row.id, row)
      changed.add(row.id)
    }
    const placeAfter = (parentId: string | null, after: string | null, id: string): number => {
      const others = below(parentId).filter((row) => row.id !== id)
      const at = others.findIndex((row) => row.id === after)
      if (after === null) return (others[0]?.sort_order ?? 1) - 1
      const place = (others[at]?.sort_order ?? others.at(-1)?.sort_order ?? -1) + 1
      for (const row of at === -1 ? [] : others.slice(at + 1)) put({ ...row, sort_order: row.sort_order + 1 })
      return place
    }
    for (const change of changes) {
      const known = rows.get(change.id)
      const isUnseen = known !== undefined && known.version > change.version && known.writer !== writer
      if ('gone' in change) {
        if (isUnseen) newer.push(known)
        if (isUnseen || !known) continue
        for (const row of below(known.id)) put({ ...row, parent_block_id: known.parent_block_id })
        rows.delete(known.id)
        gone.push(known)
        continue
      }
      const { after, is_moved, version, ...block } = change
      const parent_block_id = rows.has(block.parent_block_id ?? '') ? block.parent_block_id : null
      const isSame = known?.block_type === block.block_type && isEqual(known.content, block.content)
      if (isUnseen && !isSame) newer.push(known)
      const isKept = known !== undefined && (isUnseen || isSame)
      const place =
        !known || is_moved
          ? { parent_block_id, sort_order: placeAfter(parent_block_id, after, block.id) }
          : { parent_block_id: known.parent_block_id, sort_order: known.sort_order }
      const text = isKept
        ? { ...(isSame ? block : known), version: known.version, writer: known.writer }
        : { ...block, version: (known?.version ?? version * 1000) + 1, writer }
      put({ ...text, ...place, created_at: known?.created_at ?? time() })
      saved.push({ ...block, ...rows.get(block.id) } as StoredBlock)
    }
    for (const row of gone) for (const listener of listeners) listener(row, true)
    for (const id of changed) {
      const row = rows.get(id)
      if (row) for (const listener of listeners) listener(row, false)
    }
    return { saved, newer }
  }
  const all = (parentId: string | null = null): StoredBlock[] => below(parentId).flatMap((row) => [row, ...all(row.id)])
  return { write, listeners, rows: () => all(), texts: () => all().map(({ content }) => content.text) }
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

it('shows a line to all as one made it without a connection, with the words that another one wrote meanwhile', async () => {
  const store = newStore('Second line', 'Third line')
  const [maya, aiko] = [createOpenPage(store.rows()), createOpenPage(store.rows())]
  const id = 'Second line'
  maya.perform(
    {
      type: 'update_block',
      blockId: id,
      previousContent: { text: id },
      newContent: { text: id },
      previousType: 'paragraph',
      newType: 'heading1',
    },
    'Heading 1',
  )
  maya.saveBlockContent('Third line', { text: 'Third line', _updateCollapsed: true })
  type(aiko, id, 'Second line of Aiko')
  type(aiko, 'Third line', 'Third line of Aiko')
  await aiko.save(store.write)
  // She hears of it before she saves, or by the answer.
  maya.receive(store.rows().slice(0, 1))
  await maya.save(store.write)
  await maya.save(store.write)
  aiko.receive(store.rows())
  const shown = (page: OpenPage) =>
    [id, 'Third line'].map((one) => {
      const { block_type, content, is_collapsed } = page.block(one) ?? {}
      return [block_type, content?.text, is_collapsed]
    })
  const expected = [
    ['heading1', 'Second line of Aiko', false],
    ['paragraph', 'Third line of Aiko', true],
  ]
  expect([shown(maya), shown(aiko), shown(createOpenPage(store.rows()))]).toEqual([expected, expected, expected])
  expect([maya.isTouched(), aiko.isTouched()]).toEqual([false, false])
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

it.each([1, 2, 3, 4])(
  'loses no word, whatever two people do at once and whatever the line loses (%i)',
  async (group) => {
    for (let seed = group * 1000; seed < group * 1000 + 40; seed++) {
      let state = seed
      const random = () => (state = (state * 1_103_515_245 + 12_345) % 2_147_483_648) / 2_147_483_648
      const pick = <One>(list: One[]): One | undefined => list[Math.floor(random() * list.length)]
      const store = newStore('start')
      const people = [0, 1].map(() => {
        const page = createOpenPage(store.rows())
        const news = new Map<string, { row: StoredBlock; isGone: boolean }>()
        store.listeners.add((row, isGone) => news.set(row.id, { row, isGone }))
        const hear = () => {
          const all = [...news.values()]
          news.clear()
          page.receive(
            all.flatMap(({ row, isGone }) => (isGone ? [] : [row])),
            all.flatMap(({ row, isGone }) => (isGone ? [row] : [])),
          )
        }
        return { page, hear, arrive: async () => {} }
      })
      const save = (person: (typeof people)[number], luck: number) => {
        let answer = () => {}
        const answered = new Promise<void>((resolve) => (answer = resolve))
        const saving = person.page.save(async (...sent) => {
          const result = luck < 0.1 ? undefined : await store.write(...sent)
          await answered
          if (!result || luck < 0.2) throw new Error('The line was lost')
          return result
        })
        const settled = saving.catch(() => undefined)
        person.arrive = async () => {
          answer()
          await settled
          person.arrive = async () => {}
        }
      }
      const words: string[] = []
      for (let step = 0; step < 50; step++) {
        const person = pick(people)
        const block = person?.page.block(pick(idsInOrder(person.page.tree)) ?? '')
        if (!person || !block) continue
        const { page } = person
        const { text = '' } = block.content
        const at = pick([...text.matchAll(/\b(?=w)|$/g)].map(({ index }) => index)) ?? 0
        const dice = random()
        if (dice < 0.4) {
          words.push(`w${words.length}`)
          type(page, block.id, `${text.slice(0, at)} ${words.at(-1)} ${text.slice(at)}`)
        } else if (dice < 0.55) splitBlock(page, block.id, at)
        else if (dice < 0.62) joinBack(page, block.id)
        else if (dice < 0.67) indent(page, [block.id])
        else if (dice < 0.8) {
          // oxlint-disable-next-line no-await-in-loop -- one thing after the other
          await person.arrive()
          save(person, random())
        } else if (dice < 0.9) person.hear()
      }
      for (let round = 0; round < 8; round++) {
        for (const person of people) {
          // oxlint-disable-next-line no-await-in-loop
          await person.arrive()
          save(person, 1)
          // oxlint-disable-next-line no-await-in-loop
          await person.arrive()
          person.hear()
        }
      }
      const stored = store.texts().join(' ').split(/\s+/)
      expect({ seed, lost: words.filter((word) => !stored.includes(word)) }).toEqual({ seed, lost: [] })
      for (const { page } of people) expect(textsIn(page).toSorted()).toEqual(store.texts().toSorted())
    }
  },
)
