import * as v from 'valibot'
import { chatAnswer } from '~/backend/functions/core/ai/askForWords'
import { plainAnswer } from '~/backend/functions/core/ai/plainChat'
import { askProvider, providerFor, type Provider } from '~/backend/functions/core/ai/provider'
import { readAgreed } from '~/backend/server/connections/sendOutside'
import type { Sql } from '~/backend/server/database/database'
import { job } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'
import { type AIChatRequest, chatBody, chatPaths, chatStyleOf, completionOf } from '~/packages/core/ai/chatStyles'

type Next = {
  id: string
  workspace_id: string | null
  user_id: string | null
  service_app_name: string | null
  model: string
  max_tokens: number
  request: AIChatRequest
}

/** The request whose turn it is. A crash leaves it as it is, and it is asked again. */
const next = `
  with begun as (update ai_batches set status = 'in_progress' where id = $1 and status = 'validating')
  select j.id, j.workspace_id, j.user_id, j.service_app_name, b.model, b.max_tokens, j.request
  from ai_batches b join ai_jobs j on j.batch_id = b.id and j.status in ('pending', 'processing')
  where b.id = $1 and b.expires_at > now() order by j.position limit 1`

async function answer({ request, model, max_tokens }: Next, provider: Provider | undefined) {
  const { messages, temperature, top_p, stop } = request
  if (!provider) return { content: plainAnswer(messages) }
  const body = chatBody({ model, messages, max_tokens, temperature, top_p, stop }, false)
  const signal = AbortSignal.timeout(300_000)
  const said = await askProvider(provider, chatPaths[chatStyleOf(model)], { body, signal })
  if (!said.ok) throw new Error(`The AI provider answered ${said.status}`)
  const { content, usage } = completionOf(await readAgreed(chatAnswer, said))
  return { content, usage }
}

/** What was not asked in time never will be. */
async function end(sql: Sql, batch: string): Promise<void> {
  await sql.query(
    `update ai_jobs set status = 'failed', error_message = 'The time of the batch was over', finished_at = now()
     where batch_id = $1 and status in ('pending', 'processing')`,
    [batch],
  )
  await sql.query(
    `update ai_batches set finished_at = now(), status = case
       when completed_count + failed_count < request_count then 'expired' when completed_count = 0 then 'failed' else 'completed' end
     where id = $1 and finished_at is null`,
    [batch],
  )
}

/** Asks one request of a batch, and then the next. What fails does not hold up the others. */
export default job(v.object({ id: v.pipe(v.string(), v.uuid()) }), async ({ id }, { asService, finish, backend }) => {
  const [asked] = await asService((sql) => sql.query<Next>(next, [id]))
  if (!asked) return finish((sql) => end(sql, id))
  const provider = providerFor(asked.workspace_id, backend.database, 'ai-gateway', {
    userId: asked.user_id,
    application: asked.service_app_name ?? undefined,
  })
  const [result, problem] = await answer(asked, provider).then(
    (said) => [said, null] as const,
    (error: unknown) => [null, error instanceof Error ? error.message : String(error)] as const,
  )
  await finish(async (sql) => {
    const [kept] = await sql.query(
      `update ai_jobs set status = $2, result = $3::jsonb, error_message = $4, finished_at = now()
       where id = $1 and finished_at is null returning id`,
      [asked.id, problem === null ? 'completed' : 'failed', result && JSON.stringify(result), problem],
    )
    if (!kept) return
    await sql.query(
      `update ai_batches set completed_count = completed_count + $2, failed_count = failed_count + $3 where id = $1`,
      [id, problem === null ? 1 : 0, problem === null ? 0 : 1],
    )
    await runLater(sql, 'run-ai-batch', { id })
  })
})
