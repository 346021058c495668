import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { textsForPerson } from '~/backend/server/notices/inReadersLanguage'
import { sendMessage } from '~/backend/server/outbox/sendMessage'

type Admitted = { user_id: string; workspace_id: string; email: string; workspace: string; slug: string | null }

/** Writes to somebody whose request to join was granted. Address and workspace are what the database knows. */
export default edgeFunction(async ({ request, userId, asCaller, asService, backend }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { requestId } = await readBody(request, v.object({ requestId: v.pipe(v.string(), v.uuid()) }))
  const [admitted] = await asCaller((sql) =>
    sql.query<Admitted>(
      `select r.user_id, r.workspace_id, r.email, w.name as workspace, w.slug
       from workspace_join_requests r join workspaces w on w.id = r.workspace_id
       where r.id = $1 and r.status = 'approved' and r.workspace_id in (select my_workspaces('members', 'contribute'))`,
      [requestId],
    ),
  )
  if (!admitted) throw new FunctionProblem(403, 'There is no such request that was granted')
  const { email, workspace, slug } = admitted
  const query = slug ? `?workspace=${encodeURIComponent(slug)}` : ''
  await asService(async (sql) => {
    const t = await textsForPerson(sql, admitted.user_id)
    await sendMessage(sql, {
      kind: 'mail',
      to: email,
      workspace_id: admitted.workspace_id,
      isOfPlatform: true,
      subject: t('notices:joined', 'You are in: {{workspace}}', { workspace }),
      text: t('notices:joinedText', 'Your request to join {{workspace}} was granted.', { workspace }),
      link: {
        label: t('notices:openWorkspace', 'Open {{workspace}}', { workspace }),
        href: `${backend.address}/home${query}`,
      },
    })
  })
  return { sent: true }
})
