import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

const columns =
  `id, direction, status, from_number, to_number, other_number, duration_seconds, created_at, answered_at, ai_handled, metadata,
  summary, transcript, recording_url, twilio_sid, phone_number_id, contact:hub_contacts(id, full_name, avatar_url, phone), company:hub_companies(id, name)` as const

/** How many calls stand in the list; all others are with the calls of the workspace. */
const latest = 20

/** Who called last, whoever answered. */
export const answeredCallsQuery = (workspaceId: string) =>
  backendQuery(['agent-calls', workspaceId], () =>
    backendClient
      .from('hub_communication_logs')
      .select(columns)
      .match({ workspace_id: workspaceId, type: 'call', direction: 'inbound' })
      .order('created_at', { ascending: false })
      .order('id', { ascending: false })
      .limit(latest),
  )

export type AnsweredCall = Awaited<ReturnType<typeof readCall>>
async function readCall(id: string, signal?: AbortSignal) {
  const rows = backendClient.from('hub_communication_logs').select(columns).match({ id, type: 'call' })
  const { data } = await (signal ? rows.abortSignal(signal) : rows).single().throwOnError()
  return data
}

/** One that stands no longer in the list: a notice leads to it. */
export const answeredCallQuery = (id: string) =>
  queryOptions({
    queryKey: ['agent-calls', 'one', id],
    queryFn: ({ signal }) => readCall(id, signal),
    enabled: id !== '',
  })

export const calledNumbersQuery = (workspaceId: string) =>
  backendQuery(['managed-numbers', workspaceId, 'agents'], () =>
    backendClient
      .from('phone_numbers')
      .select('id, phone_number, friendly_name, route_kind, voice_agent_id, is_call_enabled, owner_user_id')
      .eq('workspace_id', workspaceId)
      .order('phone_number'),
  )

export const agentNamesQuery = (workspaceId: string) =>
  backendQuery(['voice-agents-page', workspaceId, 'names'], () =>
    backendClient.from('workspace_voice_agents').select('id, name').eq('workspace_id', workspaceId),
  )

/** The figures of calls between two days, by hour, day, week or month. */
export const callFiguresQuery = (workspaceId: string, from: string, to: string, bucket: string) =>
  backendQuery(['call-figures', workspaceId, from, to, bucket], () =>
    backendClient.rpc('call_figures', { p_workspace_id: workspaceId, p_from: from, p_to: to, p_bucket: bucket }),
  )
