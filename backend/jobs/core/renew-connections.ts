import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { expireConnection } from '~/backend/server/connections/expireConnection'
import { readTokens, renewToken } from '~/backend/server/connections/tokens'
import { repeatedJob } from '~/backend/server/jobs/job'

type Due = { id: string; provider: string; is_over: boolean }

/** Those that are over tell their owner; the others have been unused for half the time that the service allows. */
const due = `
  select c.id, c.provider, coalesce(token_expires_at <= now(), false) as is_over
  from oauth_connections c join oauth_tokens t on t.connection_id = c.id
  left join json_to_recordset($1) as service (provider text, days int) on service.provider = c.provider
  where token_expires_at <= now() or token_expires_at is null and renewed_at < now() - days * interval '12 hours'`

/** Keeps connections alive that nobody has used for long. */
export default repeatedJob(24 * 60, async ({ asService, backend }) => {
  const days = [...backend.services].map(([provider, { consent }]) => ({ provider, days: consent?.lapsesAfterDays }))
  const connections = await asService((sql) => sql.query<Due>(due, [JSON.stringify(days)]))
  for (const { id, provider, is_over } of connections) {
    const service = backend.services.get(provider)
    const { consent } = service ?? {}
    if (!service || !consent) continue
    if (is_over) {
      await asService((sql) => expireConnection(sql, { id, service }))
      continue
    }
    const tokens = await readTokens(backend, id)
    // One service that does not answer must not keep the others waiting: tomorrow is early enough.
    await (tokens && renewToken(backend, { id, provider, service, consent }, tokens))?.catch((error: unknown) => {
      if (!(error instanceof ConnectionProblem)) throw error
    })
  }
})
