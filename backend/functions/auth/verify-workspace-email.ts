import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { hashOfCode, nameOfManaged } from './workspaceEmail/workspaceCode'

const wish = v.object({ workspaceId: v.pipe(v.string(), v.uuid()), code: v.pipe(v.string(), v.regex(/^\d{6}$/)) })

type Tried = { id: string; email: string; code_hash: string }

/** Takes the address as confirmed to which the latest code was sent, and no other one. */
export default edgeFunction(async (call) => {
  const { workspaceId, code } = await readBody(call.request, wish)
  await nameOfManaged(call, workspaceId)
  const { signingKey } = call.backend.secrets
  // A wrong try counts: it is stored before anybody hears of it.
  const email = await call.asService(async (sql) => {
    const [tried] = await sql.query<Tried>(
      `update workspace_emails set tries = tries + 1
       where id = (select id from workspace_emails where workspace_id = $1 and sent_at is not null order by sent_at desc limit 1)
         and confirmed_at is null and tries < 5 and expires_at > now()
       returning id, email, code_hash`,
      [workspaceId],
    )
    if (!tried) return undefined
    if (tried.code_hash !== hashOfCode({ workspaceId, email: tried.email, code }, signingKey)) return ''
    await sql.query('update workspace_emails set confirmed_at = now(), code_hash = null where id = $1', [tried.id])
    return tried.email
  })
  if (email === undefined) throw new FunctionProblem(400, 'This code no longer works. Ask for a new one')
  if (!email) throw new FunctionProblem(400, 'This is not the code from the latest email')
  return { success: true, email }
})
