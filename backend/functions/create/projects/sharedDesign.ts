import { fromBase64 } from 'lib0/buffer'
import { applyUpdate, type Doc } from 'yjs'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { fieldsIn, presentElements, presentPages, withWordsOfCells } from '~/packages/core/designs/sharedDesign'
import type { StoredDesign } from '~/packages/core/templates/rules/storedDesign'
import type { Withheld } from '~/packages/core/templates/rules/withheld'
import { isObject } from '~/packages/db/isObject'
import { brandOffers } from './brandOffers'
import { readContent } from './designFiles'
import { isGuestEditor } from './guestEditor'
import { heldBy } from './heldByRules'
import { findProject } from './projectRow'
import { findSharedLog } from './sharedLog'
import { readUpdates } from './sharedUpdates'

type Fields = { [field: string]: unknown }

const ruleOf = /^element_permissions (.*)$/s

/** As the page shows it: the words of the cells stand beside the table. */
function withCells({ tableConfig, ...fields }: Fields): Fields {
  const others = Object.fromEntries(Object.entries(fields).filter(([name]) => !name.startsWith('cell ')))
  const table: Fields | undefined = isObject(tableConfig) ? tableConfig : undefined
  const cells = table?.cells
  const isTable = Array.isArray(cells) && cells.every((line): line is Fields[] => Array.isArray(line))
  return { ...others, tableConfig: isTable ? { ...table, cells: withWordsOfCells(cells, fields) } : tableConfig }
}

/** A design as it lies in the shared document (`modules/canvas/together/`). */
function readShared(ydoc: Doc): StoredDesign {
  const metadata: Fields = ydoc.getMap('metadata').toJSON()
  const single = Object.entries(metadata).flatMap(([field, rules]) => {
    const id = ruleOf.exec(field)?.[1]
    return id === undefined ? [] : [[id, rules]]
  })
  const others = Object.entries(metadata).filter(([field]) => !ruleOf.test(field))
  return {
    designMetadata: {
      ...Object.fromEntries(others),
      element_permissions: { ...(metadata.element_permissions as object | undefined), ...Object.fromEntries(single) },
    },
    pages: presentPages(ydoc).map((page) => {
      const id = String(page.get('id'))
      const elements = [...presentElements(ydoc, id)].map(([elementId, record]) => {
        const { place, ...fields } = withCells(fieldsIn(record))
        const [x, y, parentId] = Array.isArray(place) ? place : []
        return { ...fields, id: elementId, type: String(fields.type), x: x ?? undefined, y: y ?? undefined, parentId }
      })
      return { ...fieldsIn(page), id, elements }
    }),
  }
}

type Written = { designId: string; log: string; update: string; whole?: string; version?: number }

/** What the template of a design does not allow of what somebody writes into it together with others. */
export async function heldTogether(
  call: FunctionCall,
  { designId, log, update, whole, version }: Written,
): Promise<Withheld[]> {
  const { project, shared, changes } = await call.asService(async (sql) => {
    const found = await findProject(sql, designId)
    const isRuled = found.stored_in === 'workspace_design_projects' && found.book_type === 'restricted_design'
    const shared = isRuled ? await findSharedLog(sql, designId) : undefined
    if (!shared) return { project: found, changes: [] }
    const rows = await sql.query<{ change: string }>(
      'select change from design_shared_updates where design_id = $1 and log = $2 order by number',
      [designId, shared.log],
    )
    return { project: found, shared, changes: rows.map(({ change }) => change) }
  })
  // What goes on from something else is not taken anyway.
  if (!shared || (shared.log ? shared.log !== log : !whole || shared.version !== version)) return []
  const ydoc = readUpdates(changes)
  const former: StoredDesign = shared.log
    ? readShared(ydoc)
    : (JSON.parse((await readContent(call, designId)).content) ?? {})
  if (!shared.log && whole) applyUpdate(ydoc, fromBase64(whole))
  if (update) applyUpdate(ydoc, fromBase64(update))
  const isGuest = await isGuestEditor(call, designId)
  const isOfBrand = await brandOffers(call, project.workspace_id, JSON.stringify(former.designMetadata ?? {}))
  const more = { isBeingWritten: true, isOfBrand }
  return heldBy(call, { project, before: former, after: readShared(ydoc), isGuest, more })
}
