import { createHash, randomBytes } from 'node:crypto'
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'
import { textsForPerson } from '~/backend/server/notices/inReadersLanguage'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { confirmNameMatches } from '~/packages/core/workspace/confirmName'

const wish = v.object({
  workspaceId: v.pipe(v.string(), v.uuid()),
  mode: v.picklist(['standard', 'gdpr_immediate']),
  confirmName: v.string(),
  resend: v.optional(v.boolean(), false),
})

const mailsAnHour = sharedLimiter('deletion', 5, 60 * 60_000)

type Owned = { name: string; email: string; mode: string | null; status: string | null }

/** Mails an owner the link that deletes a workspace. Nothing happens before they follow it and say so again. */
export default edgeFunction(async ({ request, userId, asCaller, asService, backend }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { workspaceId, mode: wanted, confirmName, resend } = await readBody(request, wish)
  const [owned] = await asCaller((sql) =>
    sql.query<Owned>(
      `select w.name, p.email, r.mode, r.status from workspaces w join profiles p on p.user_id = auth.uid()
       left join workspace_deletion_requests r on r.workspace_id = w.id
       where w.id = $1 and w.id in (select my_owned_workspaces())`,
      [workspaceId],
    ),
  )
  if (!owned) throw new FunctionProblem(403, 'Only owners can delete a workspace')
  const isAgain = resend && owned.status === 'sent'
  if (!isAgain && !confirmNameMatches(confirmName, owned.name)) {
    throw new FunctionProblem(400, 'This is not the name of the workspace')
  }
  if (owned.status && owned.status !== 'sent') throw new FunctionProblem(409, 'This workspace is being deleted already')
  if (!(await mailsAnHour.take(backend.database, workspaceId))) {
    throw new FunctionProblem(429, 'Too many emails. Try again in an hour')
  }
  const mode = isAgain ? owned.mode : wanted
  const token = randomBytes(24).toString('base64url')
  const expiresAt = await asService(async (sql) => {
    const [sent] = await sql.query<{ expires_at: string }>(
      `insert into workspace_deletion_requests as r (workspace_id, created_by, mode, sent_to, token_hash, expires_at)
       values ($1, $2, $3, $4, $5, now() + interval '24 hours')
       on conflict (workspace_id) do update set created_by = excluded.created_by, mode = excluded.mode,
         sent_to = excluded.sent_to, token_hash = excluded.token_hash, expires_at = excluded.expires_at
       where r.status = 'sent' returning expires_at`,
      [workspaceId, userId, mode, owned.email, createHash('sha256').update(token).digest('hex')],
    )
    if (!sent) throw new FunctionProblem(409, 'This workspace is being deleted already')
    const t = await textsForPerson(sql, userId)
    const { email, name } = owned
    await sendMessage(sql, {
      kind: 'mail',
      to: email,
      workspace_id: workspaceId,
      isOfPlatform: true,
      subject: t('notices:deleteWorkspace', 'Delete {{name}}?', { name }),
      text:
        mode === 'standard'
          ? t(
              'notices:deleteWorkspaceText',
              'You asked to delete the workspace {{name}}. Confirm it within 24 hours, and it is deleted after 30 days. Until then you can withdraw it.',
              { name },
            )
          : t(
              'notices:deleteWorkspaceNow',
              'You asked to delete the workspace {{name}} at once, with everything in it. Confirm it within 24 hours. This cannot be undone.',
              { name },
            ),
      link: {
        label: t('notices:confirmDeletion', 'Confirm the deletion'),
        href: `${backend.address}/end-workspace?token=${token}`,
      },
    })
    return sent.expires_at
  })
  return { sentTo: owned.email, expiresAt }
})
