import * as v from 'valibot'
import { edgeFunction, type FunctionCall, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import type { Sql } from '~/backend/server/database/database'
import { agentConfig, hasVoiceService, keepAgent, readVoices, removeAgent } from './agents/voiceService'
import { requireAdministrator } from './provider/requireAdministrator'

const id = v.pipe(v.string(), v.uuid())
const request = v.variant('action', [
  v.object({ action: v.literal('voices'), workspaceId: id }),
  /** The page chooses the id: an agent that is asked for twice is made once. */
  v.object({ action: v.literal('keep'), workspaceId: id, agentId: id, config: agentConfig }),
  v.object({ action: v.literal('delete'), workspaceId: id, agentId: id, force: v.optional(v.boolean(), false) }),
])
type Asked = v.InferOutput<typeof request>
type Known = { elevenlabs_agent_id: string | null }

const find = async (sql: Sql, { workspaceId, agentId }: { workspaceId: string; agentId: string }) =>
  (
    await sql.query<Known>(
      'select elevenlabs_agent_id from workspace_voice_agents where id = $1 and workspace_id = $2',
      [agentId, workspaceId],
    )
  )[0]

/** How many calls an agent leads now. It is not changed under them. */
async function countCalls(call: FunctionCall, agentId: string): Promise<number> {
  const [found] = await call.asService((sql) =>
    sql.query<{ count: number }>(
      `select count(*)::int as count from hub_communication_logs l
       join phone_numbers n on n.workspace_id = l.workspace_id and n.phone_number = l.to_number
       where n.voice_agent_id = $1 and l.type = 'call' and l.ai_handled and l.status in ('ringing', 'in-progress')
         and l.created_at > now() - interval '4 hours'`,
      [agentId],
    ),
  )
  return found?.count ?? 0
}

async function keep(call: FunctionCall, asked: Extract<Asked, { action: 'keep' }>) {
  const { workspaceId, agentId, config } = asked
  const { name, description } = config
  const [namesake] = await call.asService((sql) =>
    sql.query('select from workspace_voice_agents where workspace_id = $1 and lower(name) = lower($2) and id <> $3', [
      workspaceId,
      name,
      agentId,
    ]),
  )
  if (namesake) return { isNameTaken: true as const }
  const known = await call.asService((sql) => find(sql, asked))
  const service = hasVoiceService() ? await keepAgent(config, known?.elevenlabs_agent_id ?? null) : null
  const [kept] = await call.asService((sql) =>
    sql.query(
      `insert into workspace_voice_agents (id, workspace_id, name, description, elevenlabs_agent_id, config) values ($1, $2, $3, $4, $5, $6::jsonb)
       on conflict (id) do update set name = excluded.name, description = excluded.description, config = excluded.config,
         elevenlabs_agent_id = coalesce(excluded.elevenlabs_agent_id, workspace_voice_agents.elevenlabs_agent_id)
       where workspace_voice_agents.workspace_id = excluded.workspace_id returning id`,
      [agentId, workspaceId, name, description || null, service, JSON.stringify(config)],
    ),
  )
  if (!kept) throw new FunctionProblem(404, 'This agent no longer exists')
  return { agentId, isConnected: hasVoiceService() }
}

async function remove(call: FunctionCall, asked: Extract<Asked, { action: 'delete' }>) {
  const { workspaceId, agentId, force } = asked
  const known = await call.asService((sql) => find(sql, asked))
  if (!known) return { isDone: true as const }
  const numbers = await call.asService((sql) =>
    sql.query<{ phone_number: string }>(
      'select phone_number from phone_numbers where workspace_id = $1 and voice_agent_id = $2 order by phone_number',
      [workspaceId, agentId],
    ),
  )
  if (numbers.length > 0 && !force) {
    return {
      conflict: true as const,
      affected_numbers: numbers.map(({ phone_number }) => phone_number),
      count: numbers.length,
    }
  }
  if (known.elevenlabs_agent_id && hasVoiceService()) await removeAgent(known.elevenlabs_agent_id)
  await call.asService(async (sql) => {
    // The owners answer there again, no other agent.
    await sql.query(
      `update phone_numbers set voice_agent_id = null, route_kind = nullif(route_kind, 'ai') where workspace_id = $1 and voice_agent_id = $2`,
      [workspaceId, agentId],
    )
    await sql.query('delete from workspace_voice_agents where id = $1', [agentId])
  })
  return { isDone: true as const }
}

/** The voices that answer calls without a person. Each is kept here and at the voice service, where this copy has one. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, request)
  await requireAdministrator(call, asked.workspaceId)
  if (asked.action === 'voices') {
    const isConnected = hasVoiceService()
    return { isConnected, voices: isConnected ? await readVoices() : [] }
  }
  const active_call_count = await countCalls(call, asked.agentId)
  if (active_call_count > 0) return { activeCalls: true as const, active_call_count }
  return asked.action === 'keep' ? keep(call, asked) : remove(call, asked)
})
