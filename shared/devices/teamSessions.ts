import { queryOptions } from '@tanstack/react-query'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { functionsAddress } from '~/packages/db/backendSettings'
import { edgeFunctionHeaders } from '~/packages/db/edgeFunctionHeaders'
import type { Device } from './devices'
import { teamSessionsProblem } from './teamSessionsProblem'

/** The devices of a workspace's members, for its administrators. */
async function postTeamSessionsRequest<Answer>(body: object): Promise<Answer> {
  const { data } = await backendClient.auth.getSession()
  if (!data.session) throw new Error('Not signed in')
  const answer = await fetch(`${functionsAddress}/team-sessions`, {
    method: 'POST',
    headers: edgeFunctionHeaders(data.session.access_token),
    body: JSON.stringify(body),
    signal: AbortSignal.timeout(15_000),
  }).catch((error: Error) => {
    if (error.name !== 'TimeoutError') throw error
    throw raised(translations.t('ui-settings:team.sessions.timeout', 'The server took too long to answer'))
  })
  const said = await answer.json().catch(() => ({}))
  if (!answer.ok) throw raised(teamSessionsProblem(answer.status, said))
  return said
}

/** In words that the person may read. */
const raised = (message: string) => Object.assign(new Error(message), { code: 'P0001' })

export type MemberDevice = Device & {
  user_id: string
  display_name: string | null
  email: string | null
  avatar_url: string | null
}

/** Where the members are signed in, the latest first; or one of them. */
export function memberDevicesQuery(workspace_id: string, user_id?: string) {
  return queryOptions({
    queryKey: ['team-sessions', workspace_id, user_id],
    queryFn: async () => {
      const wish = { action: 'list', workspace_id, user_id }
      return (await postTeamSessionsRequest<{ sessions: MemberDevice[] }>(wish)).sessions
    },
  })
}

export const endMemberDevice = (workspace_id: string, id: string) =>
  postTeamSessionsRequest<{ ended: number }>({ action: 'end', workspace_id, session_ids: [id] })
