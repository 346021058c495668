import * as v from 'valibot'
import { askProvider, configuredProvider } from '~/backend/functions/core/ai/provider'
import { job } from '~/backend/server/jobs/job'
import { chatBody, chatPaths, chatStyleOf, completionOf, type ChatAnswer } from '~/packages/core/ai/chatStyles'

const task = `You sort requests of customers. Answer with one JSON object and nothing else:
{"severity": "critical" | "serious" | "normal", "reason": one short sentence,
"timing": "now" | "today" | "this_week" | "can_wait", "suggested_action": one short sentence}`

const sentence = v.pipe(v.string(), v.maxLength(500))
const assessment = v.object({
  severity: v.picklist(['critical', 'serious', 'normal']),
  reason: sentence,
  timing: v.picklist(['now', 'today', 'this_week', 'can_wait']),
  suggested_action: sentence,
})

type Asked = { subject: string; description: string | null }

/** Has a new ticket read by the AI provider, where there is one: how serious it is, and how soon it wants an answer. */
export default job(v.object({ ticket_id: v.string() }), async ({ ticket_id }, { asService, finish }) => {
  const provider = configuredProvider()
  if (!provider) return
  const [ticket] = await asService((sql) =>
    sql.query<Asked>('select subject, description from hub_support_tickets where id = $1', [ticket_id]),
  )
  if (!ticket) return
  const style = chatStyleOf(provider.model)
  const messages = [
    { role: 'system' as const, content: task },
    { role: 'user' as const, content: `${ticket.subject}\n\n${(ticket.description ?? '').slice(0, 8000)}` },
  ]
  const body = chatBody({ model: provider.model || undefined, messages, max_tokens: 300 }, false)
  const answer = await askProvider(provider, chatPaths[style], { body, signal: AbortSignal.timeout(60_000) })
  if (!answer.ok) throw new Error(`The AI provider answered ${answer.status}`)
  const { content } = completionOf((await answer.json()) as ChatAnswer)
  const read = v.safeParse(v.pipe(v.string(), v.parseJson(), assessment), /\{[^]*\}/.exec(content)?.[0] ?? '')
  // An answer of another form says nothing about the ticket.
  if (!read.success) return
  const { severity, reason, timing, suggested_action } = read.output
  const fields = {
    ai_severity: severity,
    ai_severity_reason: reason,
    ai_timing: timing,
    ai_suggested_action: suggested_action,
  }
  await finish((sql) =>
    sql.query('update hub_support_tickets set custom_fields = $2 where id = $1', [ticket_id, fields]),
  )
})
