import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { referenceKinds, type PortalKit, type PortalPage, type ShownBlocks } from '~/packages/core/portals/portal'
import { nameThings, type Naming, type NamedThings } from './portals/namedThings'
import { readKit } from './portals/readDraft'
import { readSigns } from './portals/readSigns'
import { showBlocks } from './portals/showThings'

const id = v.pipe(v.string(), v.uuid())
const body = v.object({
  portal_id: id,
  brand_kit_id: v.optional(v.nullable(id), null),
  /** The typefaces that are being tried. */
  settings: v.optional(v.record(v.string(), v.nullable(v.object({ family: v.string() }))), {}),
  blocks: v.pipe(
    v.array(
      v.object({
        id,
        block_type: v.string(),
        items: v.pipe(v.array(v.object({ kind: v.picklist(referenceKinds), id })), v.maxLength(500)),
      }),
    ),
    v.maxLength(200),
  ),
})

type Answer = {
  workspace: PortalPage['workspace']
  kit: PortalKit
  shown: ShownBlocks
  withheld: Naming['withheld']
  names: Naming['names']
  /** Whether folders or collections hold something else than when the portal was published. */
  hasNews: boolean
}

const idsOf = (things: NamedThings) =>
  Object.entries(things)
    .flatMap(([block, all = []]) => all.map((one) => `${block} ${one.id}`))
    .toSorted()
    .join()

/** What visitors would see in the blocks of a portal that somebody is writing. */
export default edgeFunction(async (call): Promise<Answer> => {
  const sent = await readBody(call.request, body)
  const blocks = sent.blocks.map(({ items, ...block }) => ({ ...block, content: { items }, display_options: {} }))
  const { kit, naming, workspaceId } = await call.asCaller(async (sql) => {
    const [portal] = await sql.query<{ workspace_id: string }>('select workspace_id from portals where id = $1', [
      sent.portal_id,
    ])
    if (!portal) throw new FunctionProblem(404, 'This portal no longer exists')
    const own = await readKit(sql, { ...portal, brand_kit_id: sent.brand_kit_id, settings: sent.settings })
    return {
      workspaceId: portal.workspace_id,
      kit: own,
      naming: await nameThings(sql, portal.workspace_id, own.id, blocks),
    }
  })
  const [published] = await call.asService((sql) =>
    sql.query<{ things: NamedThings }>('select things from portal_publications where portal_id = $1', [sent.portal_id]),
  )
  return {
    workspace: await readSigns(call, workspaceId),
    kit,
    shown: await showBlocks(call, naming.things),
    withheld: naming.withheld,
    names: naming.names,
    hasNews: published !== undefined && idsOf(published.things) !== idsOf(naming.things),
  }
})
