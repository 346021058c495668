import * as v from 'valibot'
import type { Sql } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'
import { linkSecret } from '~/backend/server/links/linkSecret'
import { letterTo } from '~/backend/server/mail/letterTo'
import { sendToCustomer } from '~/backend/server/mail/sendToCustomer'
import { isEmail } from '~/packages/core/people/isEmail'

const mails = sharedLimiter('portal invitation', 200, 24 * 60 * 60_000)
const body = v.object({ portalId: v.pipe(v.string(), v.uuid()), email: v.pipe(v.string(), v.trim(), v.maxLength(254)) })

/* Portals, and the shops of those who may sell or look after portals. */
const mine = `
  select p.name, p.status = 'published' as is_open, false as is_shop, p.workspace_id, w.name as workspace
  from portals p join workspaces w on w.id = p.workspace_id
  where p.id = $1 and p.workspace_id in (select my_workspaces('assets', 'contribute'))
  union all
  select s.name, s.status = 'active', true, s.workspace_id, w.name from sales_portals s join workspaces w on w.id = s.workspace_id
  where s.id = $1 and s.workspace_id in (select my_workspaces('assets', 'contribute') union select my_workspaces('sales', 'contribute'))`

type Portal = { name: string; is_open: boolean; is_shop: boolean; workspace_id: string; workspace: string }

const add = (table: string) => `
  insert into ${table} (portal_id, workspace_id, email, sent_at, created_by) values ($1, $2, $3, now(), $4)
  on conflict (portal_id, lower(email)) do update set sent_at = now(), is_active = true returning id`

async function invite(sql: Sql, { is_shop, workspace_id }: Portal, portalId: string, email: string, by: string | null) {
  const table = is_shop ? 'sales_portal_invitations' : 'portal_invitations'
  const [invitation] = await sql.query<{ id: string }>(add(table), [portalId, workspace_id, email, by])
  return invitation!.id
}

/** Mails somebody outside their own link to a portal or a shop. A second invitation brings the same link again. */
export default edgeFunction(async (call) => {
  const { portalId, email } = await readBody(call.request, body)
  const [portal] = await call.asCaller((sql) => sql.query<Portal>(mine, [portalId]))
  if (!portal) throw new FunctionProblem(403, 'You may not invite people to this portal')
  if (!isEmail(email)) throw new FunctionProblem(422, 'This is not an email address')
  if (!(await mails.take(call.backend.database, portal.workspace_id))) {
    throw new FunctionProblem(429, 'Too many invitations for today. Try again tomorrow')
  }
  return call.asService(async (sql) => {
    const { is_shop: isShop, is_open, workspace } = portal
    const id = await invite(sql, portal, portalId, email, call.userId)
    const kind = isShop ? 'shop-invitation' : 'portal-invitation'
    const secret = await linkSecret(sql, call.backend.secrets, { kind, id })
    const name = portal.name.replaceAll(/\s+/g, ' ')
    const { t } = await letterTo(sql, portal.workspace_id, email, { sender: call.userId })
    const about = { company: workspace, name }
    const words = isShop
      ? t('letters:portal.shop', '{{company}} has opened a shop for you: “{{name}}”.', about)
      : t('letters:portal.page', '{{company}} has put together a page for you: “{{name}}”.', about)
    const later = !is_open && t('letters:portal.later', 'It opens as soon as it is published.')
    const note = t('letters:linkIsYours', 'This link is yours alone. Please do not pass it on.')
    await sendToCustomer(sql, portal.workspace_id, email, {
      subject: t('letters:portal.subject', '{{company}} invites you to “{{name}}”', about),
      text: `${[words, later].filter(Boolean).join(' ')}\n\n${note}`,
      link: {
        label: isShop ? t('letters:portal.openShop', 'Open the shop') : t('letters:portal.openPage', 'Open the page'),
        href: `${call.backend.address}${isShop ? '/brand/portals/shop/' : '/p/portal/'}${secret}`,
      },
      writer: call.userId,
    })
    return { success: true, id }
  })
})
