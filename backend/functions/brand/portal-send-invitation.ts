import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'
import { linkSecret } from '~/backend/server/links/linkSecret'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { isEmail } from '~/packages/core/people/isEmail'

const mails = sharedLimiter('portal invitation', 200, 24 * 60 * 60_000)
const body = v.object({ portalId: v.pipe(v.string(), v.uuid()), email: v.pipe(v.string(), v.trim(), v.maxLength(254)) })

const mine = `
  select p.name, p.status, p.workspace_id, w.name as workspace from portals p join workspaces w on w.id = p.workspace_id
  where p.id = $1 and p.workspace_id in (select my_workspaces('assets', 'contribute'))`

type Portal = { name: string; status: string; workspace_id: string; workspace: string }

/** Mails somebody outside their own link to a portal. A second invitation brings the same link again. */
export default edgeFunction(async (call) => {
  const { portalId, email } = await readBody(call.request, body)
  const [portal] = await call.asCaller((sql) => sql.query<Portal>(mine, [portalId]))
  if (!portal) throw new FunctionProblem(403, 'You may not invite people to this portal')
  if (!isEmail(email)) throw new FunctionProblem(422, 'This is not an email address')
  if (!(await mails.take(call.backend.database, portal.workspace_id))) {
    throw new FunctionProblem(429, 'Too many invitations for today. Try again tomorrow')
  }
  return call.asService(async (sql) => {
    const [invitation] = await sql.query<{ id: string }>(
      `insert into portal_invitations (portal_id, workspace_id, email, sent_at, created_by) values ($1, $2, $3, now(), $4)
       on conflict (portal_id, lower(email)) do update set sent_at = now(), is_active = true returning id`,
      [portalId, portal.workspace_id, email, call.userId],
    )
    const secret = await linkSecret(sql, call.backend.secrets, { kind: 'portal-invitation', id: invitation!.id })
    const later = portal.status === 'published' ? '' : ' It opens as soon as it is published.'
    await sendMessage(sql, {
      kind: 'mail',
      to: email,
      subject: `${portal.workspace} invites you to “${portal.name.replaceAll(/\s+/g, ' ')}”`,
      text: `${portal.workspace} has put together a page for you: “${portal.name}”.${later}\n\nThe link is yours alone. Please do not pass it on.`,
      link: { label: 'Open the page', href: `${call.backend.address}/p/portal/${secret}` },
    })
    return { success: true, id: invitation!.id }
  })
})
