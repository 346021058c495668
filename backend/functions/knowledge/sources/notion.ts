/*
 * Searches the pages shared with one Notion connection and reads a page into a flat list of
 * blocks, where depth tells what lies in what. Every request goes through ask, which checks the
 * answer. To read a page, its own record is fetched first, for title and parent; then readBlocks
 * walks its children through below, which joins the parts of a list. One array is handed down
 * through all levels, so blocks stand in reading order and the limit on their number holds for the
 * whole page.
 */
import * as v from 'valibot'
import type { Connection } from '~/backend/server/connections/connectionTo'
import type { ReadPage } from './runs'
import { type Mark, type NewBlock, textWriter } from './textWriter'
import { unreadable } from './unreadable'

const piece = v.object({
  plain_text: v.string(),
  href: v.nullish(v.string()),
  annotations: v.optional(v.record(v.string(), v.unknown()), {}),
})
const words = v.array(piece)
type Words = v.InferOutput<typeof words>

/**
 * What a block holds under the key named after its type. One schema serves all types, so every
 * field is optional.
 */
const held = v.looseObject({
  rich_text: v.optional(words),
  checked: v.optional(v.boolean()),
  cells: v.optional(v.array(words)),
})
/**
 * Loose on purpose: a strict object would drop the key named after the type, and textIn would find
 * nothing.
 */
const block = v.looseObject({ id: v.string(), type: v.string(), has_children: v.optional(v.boolean()) })
type Block = v.InferOutput<typeof block>

/**
 * The literal keeps out whatever is no page. A parent without page_id, such as a database, leaves
 * the page without a parent.
 */
const page = v.object({
  object: v.literal('page'),
  id: v.string(),
  url: v.optional(v.string(), 'https://www.notion.so'),
  parent: v.optional(v.object({ page_id: v.optional(v.string()) })),
  properties: v.record(v.string(), v.looseObject({ title: v.optional(words) })),
})
const part = v.object({
  results: v.array(v.unknown()),
  has_more: v.optional(v.boolean()),
  next_cursor: v.nullish(v.string()),
})

/**
 * Types that are not listed here become paragraphs if they have text.
 */
const types: Record<string, string> = {
  heading_1: 'heading1',
  heading_2: 'heading2',
  heading_3: 'heading3',
  bulleted_list_item: 'bullet_list',
  numbered_list_item: 'numbered_list',
  to_do: 'checklist',
  quote: 'quote',
  callout: 'callout',
  code: 'code',
}
/**
 * These names are both the keys of Notion's annotations and the kinds of our marks.
 */
const formats = ['bold', 'italic', 'strikethrough', 'underline', 'code']
const plain = (text: Words = []) => text.map(({ plain_text }) => plain_text).join('')

function formatted(text: Words = []): { text: string; marks?: Mark[] } {
  const writer = textWriter()
  for (const { plain_text, href, annotations } of text) {
    // Annotations also hold a colour as a string, so just a real true counts.
    const kinds = formats.filter((kind) => annotations[kind] === true)
    for (const kind of kinds) writer.begin(kind)
    // Other links, such as relative ones to Notion pages, keep their words but get no mark.
    if (href && /^https?:/.test(href)) writer.begin('link', href)
    writer.write(plain_text, true)
    for (const kind of [...kinds, 'link']) writer.end(kind)
  }
  return writer.take()
}

/**
 * The title property can have any name, so it is found by its title field. An empty title gives
 * "Untitled", too.
 */
const titleOf = ({ properties }: v.InferOutput<typeof page>) =>
  plain(Object.values(properties).find(({ title }) => title)?.title) || 'Untitled'

/** So much lies in each other at most, and on one page. */
const [deepest, mostBlocks, mostParts] = [6, 3000, 40]

/** What one person has let us read in Notion. */
export function notion({ fetch }: Pick<Connection, 'fetch'>) {
  // With a body it is a POST, without one a GET.
  async function ask<T extends v.GenericSchema>(path: string, schema: T, body?: object): Promise<v.InferOutput<T>> {
    const answer = await fetch(`https://api.notion.com/v1/${path}`, {
      method: body ? 'POST' : 'GET',
      headers: { 'notion-version': '2022-06-28', 'content-type': 'application/json' },
      body: body && JSON.stringify(body),
    })
    // A failed answer or broken JSON becomes undefined, fails the schema and so throws like a
    // wrong shape.
    const read = v.safeParse(schema, answer.ok ? await answer.json().catch(() => undefined) : undefined)
    if (!read.success) throw unreadable('Notion', answer)
    return read.output
  }
  // All direct children of a block or page, up to 40 parts of 100, which is 4000. One child of the
  // wrong shape fails them all.
  async function below(id: string): Promise<Block[]> {
    const found: unknown[] = []
    let cursor: string | null | undefined
    for (let count = 0; count < mostParts; count++) {
      const more = cursor ? `&start_cursor=${encodeURIComponent(cursor)}` : ''
      // oxlint-disable-next-line no-await-in-loop -- each part names the next one
      const { results, has_more, next_cursor } = await ask(
        `blocks/${encodeURIComponent(id)}/children?page_size=100${more}`,
        part,
      )
      found.push(...results)
      cursor = next_cursor
      // Without a cursor the next turn would read the first part again.
      if (!has_more || !cursor) break
    }
    return v.parse(v.array(block), found)
  }
  // For a block of type "quote" this reads one.quote; a missing key counts as empty.
  const textIn = (one: Block) => v.parse(held, one[one.type] ?? {})
  async function readBlocks(id: string, depth: number, blocks: NewBlock[]): Promise<NewBlock[]> {
    for (const one of await below(id)) {
      // Checked at every level, so once the list is full the outer loops end as well.
      if (blocks.length >= mostBlocks) break
      const { type } = one
      const { rich_text, checked } = textIn(one)
      // These are pages and databases of their own, so neither their titles nor what is in them
      // belongs to this text.
      if (type === 'child_page' || type === 'child_database') continue
      // A divider has no rich_text, so nothing more is added for it below.
      if (type === 'divider') blocks.push({ block_type: 'divider', content: {}, depth })
      else if (type === 'table') {
        // oxlint-disable-next-line no-await-in-loop -- Notion lets us ask three times a second
        const [headers = [], ...rows] = (await below(one.id)).map((row) => (textIn(row).cells ?? []).map(plain))
        // The first row becomes the headers, whether or not Notion marks it as such.
        blocks.push({ block_type: 'table', content: { headers, rows }, depth })
        // The rows are children of the table; going on would read them a second time.
        continue
      }
      const content = formatted(rich_text)
      // A block without text, such as a column, adds nothing and does not indent: a paragraph in a
      // column at depth 0 stays at 0, while one in a bullet at depth 0 gets 1.
      const hasText = content.text !== ''
      if (hasText)
        blocks.push({
          block_type: types[type] ?? 'paragraph',
          content: { ...content, ...(type === 'to_do' && { checked }) },
          depth,
        })
      // oxlint-disable-next-line no-await-in-loop
      if (one.has_children && depth < deepest) await readBlocks(one.id, hasText ? depth + 1 : depth, blocks)
    }
    return blocks
  }
  return {
    /** Pages by a word of their title, changed last on top. */
    async search(query: string, cursor?: string) {
      const { results, has_more, next_cursor } = await ask('search', part, {
        query,
        filter: { property: 'object', value: 'page' },
        sort: { direction: 'descending', timestamp: 'last_edited_time' },
        page_size: 50,
        ...(cursor && { start_cursor: cursor }),
      })
      const pages = results.flatMap((one) => {
        // Results that do not fit are left out here, where below would fail as a whole.
        const { success, output } = v.safeParse(page, one)
        return success ? [{ id: output.id, title: titleOf(output), parentId: output.parent?.page_id ?? null }] : []
      })
      // A null cursor means there is no more; any other goes into the next search with the same
      // query.
      return { pages, cursor: has_more ? (next_cursor ?? null) : null }
    },
    async read(pageId: string): Promise<ReadPage> {
      const found = await ask(`pages/${encodeURIComponent(pageId)}`, page)
      const { id, url, parent } = found
      return { id, url, title: titleOf(found), parent: parent?.page_id, blocks: await readBlocks(id, 0, []) }
    },
  }
}
