import { fromBase64 } from 'lib0/buffer'
import { applyUpdate, type Doc } from 'yjs'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { replaceTags } from '~/packages/core/markup/replaceMarkup'
import { readContent } from './designFiles'
import { type Content, isWithinRules } from './heldByRules'
import { findSharedLog } from './sharedLog'
import { readUpdates } from './sharedUpdates'

type Fields = { [field: string]: unknown }

const ruleOf = /^element_permissions (.*)$/s

/** Only the letters: markup may say the same in several ways. */
const lettersOf = (markup: string) =>
  replaceTags(markup, () => '')
    .replaceAll(/&#?\w{1,32};/g, '')
    .replaceAll(/[\s&<>"']/g, '')

/** A design as it lies in the shared document (`modules/canvas/together/`), as far as rules speak of it. */
function readShared(ydoc: Doc): Content {
  const metadata: Fields = ydoc.getMap('metadata').toJSON()
  const single = Object.entries(metadata).flatMap(([field, rules]) => {
    const id = ruleOf.exec(field)?.[1]
    return id === undefined ? [] : [[id, rules]]
  })
  const pages = ydoc.getArray('pages').toJSON() as (Fields & { id: string })[]
  return {
    designMetadata: {
      ...metadata,
      element_permissions: { ...(metadata.element_permissions as object | undefined), ...Object.fromEntries(single) },
    },
    pages: pages.map((page) => ({
      ...page,
      elements: Object.entries<Fields>(ydoc.getMap(`elements:${page.id}`).toJSON()).map(([id, fields]) => {
        const { place, richText, contentRuns: _, ...others } = fields
        const [x, y, parentId] = Array.isArray(place) ? place : []
        const text = typeof richText === 'string' ? lettersOf(richText) : undefined
        return { ...others, id, type: String(fields.type), x: x ?? undefined, y: y ?? undefined, parentId, text }
      }),
    })),
  }
}

/** The stored design, with its texts in the same form. */
function readStored(content: string): Content {
  const stored: Content = JSON.parse(content) ?? {}
  const pages = stored.pages?.map((page) => ({
    ...page,
    elements: page.elements?.map((element) => {
      const { richText, text } = element
      const isMarkup = richText !== undefined && /<|&/.test(richText)
      const letters = isMarkup ? lettersOf(richText) : (richText ?? text)?.replaceAll(/[\s&<>"']/g, '')
      return { ...element, text: letters }
    }),
  }))
  return { ...stored, pages }
}

type Written = { designId: string; log: string; update: string; whole?: string; version?: number }

/** Whether what a guest writes into a design together with others keeps to the rules of its template. */
export async function mayWriteTogether(
  call: FunctionCall,
  { designId, log, update, whole, version }: Written,
): Promise<boolean> {
  const { shared, changes } = await call.asService(async (sql) => {
    const designs = await sql.query(
      `select from studio_projects where id = $1 and kind in ('design', 'presentation', 'whiteboard') and not is_template`,
      [designId],
    )
    const shared = designs.length > 0 ? await findSharedLog(sql, designId) : undefined
    const rows = await sql.query<{ change: string }>(
      'select change from design_shared_updates where design_id = $1 and log = $2 order by number',
      [designId, shared?.log],
    )
    return { shared, changes: rows.map(({ change }) => change) }
  })
  // What goes on from something else is not taken anyway.
  if (!shared || (shared.log ? shared.log !== log : !whole || shared.version !== version)) return true
  const ydoc = readUpdates(changes)
  const former = shared.log ? readShared(ydoc) : readStored((await readContent(call, designId)).content)
  if (!shared.log && whole) applyUpdate(ydoc, fromBase64(whole))
  if (update) applyUpdate(ydoc, fromBase64(update))
  return isWithinRules(former, readShared(ydoc))
}
