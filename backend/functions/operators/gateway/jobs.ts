import { randomUUID } from 'node:crypto'
import { followAnswer } from '~/backend/functions/core/ai/followAnswer'
import type { GatewayCall } from './asker'

const begin = `
  insert into ai_jobs (id, workspace_id, user_id, service_app_name, job_type, model) values ($1, $2, $3, $4, $5, $6)`
const end = `
  update ai_jobs set status = case when $2::text is null then 'completed' else 'failed' end, error_message = $2, finished_at = now()
  where id = $1`

/** Shows a request among the jobs of the gateway until its answer has come whole. Nobody waits for these rows. */
export async function asJob(
  { asker, backend }: GatewayCall,
  type: string,
  model: string | undefined,
  ask: () => Promise<Response>,
): Promise<Response> {
  const id = randomUUID()
  const { workspaceId, personId, application } = asker
  const { database } = backend
  const begun = database.query(begin, [id, workspaceId, personId, application, type, model ?? null])
  const finish = (problem?: string) =>
    void begun
      .then(() => database.query(end, [id, problem ?? null]))
      .catch((error: unknown) => console.error('[gateway] A job was not written down:', error))
  try {
    const answer = await ask()
    if (answer.ok) return followAnswer(answer, { onEnd: finish })
    finish(`The provider answered ${answer.status}`)
    return answer
  } catch (error) {
    finish(error instanceof Error ? error.message : String(error))
    throw error
  }
}
