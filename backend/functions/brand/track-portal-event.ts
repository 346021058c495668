import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { perMinute } from '~/backend/server/links/openLink'
import { openPortal } from './portals/openPortal'

const tries = perMinute(120)
const ofMachine = limiter(300, 60 * 60_000)
const body = v.object({
  link: v.pipe(v.string(), v.maxLength(200)),
  event_type: v.picklist(['visit', 'download', 'template_use', 'template_preview', 'search']),
  session_id: v.optional(v.pipe(v.string(), v.maxLength(80))),
})

/** Counts what visitors do on a portal. Colleagues who look at it are no visitors. */
export default edgeFunction(async (call) => {
  const { link, event_type, session_id } = await readBody(call.request, body)
  const portal = await openPortal(call, link, tries)
  if (portal.isMember || !ofMachine.take(`${portal.id} ${call.from}`)) return { ok: true }
  await call.asService((sql) =>
    sql.query(
      'insert into portal_analytics (portal_id, workspace_id, event_type, session_id) values ($1, $2, $3, $4)',
      [portal.id, portal.workspace_id, event_type, session_id ?? null],
    ),
  )
  return { ok: true }
})
