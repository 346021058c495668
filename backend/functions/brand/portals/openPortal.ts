import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import type { Limiter } from '~/backend/server/limiter'
import { openLink } from '~/backend/server/links/openLink'
import type { PortalHead, PortalKit, PortalZone } from '~/packages/core/portals/portal'
import type { NamedThings } from './namedThings'
import { copyPortal } from './publication'
import { blocksIn } from './readDraft'

export type OpenedPortal = { id: string; workspace_id: string; seesAll: boolean; isMember: boolean }

/** Members of the workspace come in by the name of a portal, also of a private one. */
async function openAsMember(call: FunctionCall, slug: string): Promise<OpenedPortal | undefined> {
  if (!call.userId) return undefined
  const [mine] = await call.asCaller((sql) =>
    sql.query<{ id: string; workspace_id: string }>(
      'select id, workspace_id from portals where lower(slug) = lower($1)',
      [slug],
    ),
  )
  return mine && { ...mine, seesAll: true, isMember: true }
}

async function openInvitation(call: FunctionCall, secret: string, tries: Limiter): Promise<OpenedPortal> {
  const link = await openLink(call, 'portal-invitation', { link: secret }, tries)
  const [invitation] = await call.asService(async (sql) => {
    await sql.query('update portal_invitations set opened_at = now() where id = $1 and opened_at is null', [link.id])
    return sql.query<{ portal_id: string }>('select portal_id from portal_invitations where id = $1', [link.id])
  })
  return { id: invitation!.portal_id, workspace_id: link.workspace_id, seesAll: true, isMember: false }
}

/** The portal behind an address, which ends in its name or in the secret of an invitation. */
export async function openPortal(call: FunctionCall, address: string, tries: Limiter): Promise<OpenedPortal> {
  const asMember = await openAsMember(call, address)
  if (asMember) return asMember
  try {
    const { id, workspace_id } = await openLink(call, 'portal', { link: address }, tries)
    return { id, workspace_id, seesAll: false, isMember: false }
  } catch (error) {
    if (!(error instanceof FunctionProblem) || error.status !== 404) throw error
    return await openInvitation(call, address, tries)
  }
}

export type PortalContent = {
  portal: PortalHead
  zones: PortalZone[]
  kit: PortalKit
  things: NamedThings
}

/** What a portal shows to whoever has opened it: the copy that was published, or to members the draft. */
export async function readContent(call: FunctionCall, opened: OpenedPortal, isDraft: boolean): Promise<PortalContent> {
  const all = isDraft && opened.isMember ? await readOwnDraft(call, opened.id) : await readPublished(call, opened.id)
  const zones = opened.seesAll ? all.zones : all.zones.filter(({ zone_type }) => zone_type === 'public')
  const shown = new Set(blocksIn(zones).map(({ id }) => id))
  return { ...all, zones, things: Object.fromEntries(Object.entries(all.things).filter(([block]) => shown.has(block))) }
}

async function readPublished(call: FunctionCall, id: string): Promise<PortalContent> {
  const [found] = await call.asService((sql) =>
    sql.query<{ content: Omit<PortalContent, 'things'>; things: NamedThings }>(
      `select content, things from portal_publications c join portals p on p.id = c.portal_id
       where p.id = $1 and p.status = 'published'`,
      [id],
    ),
  )
  if (!found) throw new FunctionProblem(404, 'This portal is offline')
  return { ...found.content, things: found.things }
}

const readOwnDraft = (call: FunctionCall, id: string): Promise<PortalContent> =>
  call.asCaller(async (sql) => {
    const copy = await copyPortal(sql, id)
    if (!copy) throw new FunctionProblem(404, 'This portal is offline')
    return { ...copy.content, things: copy.things }
  })
