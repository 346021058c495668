import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { linkFields, perMinute } from '~/backend/server/links/openLink'
import { openPortal } from './portals/openPortal'
import { openShop } from './shops/openShop'

const tries = perMinute(120)
const ofMachine = limiter(300, 60 * 60_000)
const session_id = v.optional(v.pipe(v.string(), v.maxLength(80)))
const body = v.variant('place', [
  v.object({
    link: v.pipe(v.string(), v.maxLength(200)),
    place: v.optional(v.literal('portal'), 'portal'),
    event_type: v.picklist(['visit', 'download', 'template_use', 'template_preview', 'search']),
    session_id,
  }),
  v.object({
    ...linkFields,
    place: v.literal('shop'),
    event_type: v.picklist(['visit', 'view', 'search', 'add_to_cart', 'download', 'template_preview']),
    /** The product, template or document that it is about. */
    thing_id: v.optional(v.pipe(v.string(), v.uuid())),
    session_id,
  }),
])

const ofShop = `
  insert into analytics_events (workspace_id, module, entity_type, entity_id, action, source, metadata)
  values ($1, 'sales_portal', $2, $3, $4, 'storefront', jsonb_build_object('sales_portal_id', $5::text, 'session_id', $6::text))`

/** Counts what visitors do on a portal or in a shop. Colleagues who look at it are no visitors. */
export default edgeFunction(async (call) => {
  const sent = await readBody(call.request, body)
  const { event_type, session_id: session = null } = sent
  const isShop = sent.place === 'shop'
  const opened = await (isShop ? openShop(call, sent, tries) : openPortal(call, sent.link, tries))
  if (opened.isMember || !ofMachine.take(`${opened.id} ${call.from}`)) return { ok: true }
  await call.asService((sql) => {
    if (!isShop) {
      const values = [opened.id, opened.workspace_id, event_type, session]
      return sql.query(
        'insert into portal_analytics (portal_id, workspace_id, event_type, session_id) values ($1, $2, $3, $4)',
        values,
      )
    }
    const about = sent.thing_id ?? opened.id
    const kind = event_type === 'view' || event_type === 'add_to_cart' ? 'product' : 'sales_portal'
    return sql.query(ofShop, [opened.workspace_id, kind, about, event_type, opened.id, session])
  })
  return { ok: true }
})
