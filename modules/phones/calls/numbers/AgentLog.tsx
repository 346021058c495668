/*
 * Reads the five latest changes of voice agent for a phone number and lists them with their time
 * and, where one is recorded, the person behind them. An entry without a new agent name reads as a
 * removal: from "Desk" to null gives "Without Desk".
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { Person } from '~/shared/people/Person'
import { Moment } from '~/shared/ui/Moment'

/**
 * The id in the key gives each number its own cached log. The descending order makes the limit
 * keep the newest rows.
 */
const agentLogQuery = (numberId: string) =>
  backendQuery(['agent-log', numberId], () =>
    backendClient
      .from('agent_assignment_log')
      .select('id, new_agent_name, previous_agent_name, actor_id, created_at')
      .eq('phone_number_id', numberId)
      .order('created_at', { ascending: false })
      .limit(5),
  )

/** Who gave a number which voice agent, and when. */
export function AgentLog({ numberId }: { numberId: string }) {
  const { t } = useTranslation('phone')
  const { data: log = [] } = useQuery(agentLogQuery(numberId))
  // The list is also empty while it loads or after a failure, so then too nothing is shown.
  if (log.length === 0) return null
  return (
    <ul aria-label={t('agentLog.title', 'Its voice agents')} className="divide-y border-y text-sm">
      {log.map(({ id, new_agent_name, previous_agent_name, actor_id, created_at }) => (
        <li key={id} className="flex items-center gap-3 py-2">
          <span className="min-w-0 flex-1 truncate">
            {new_agent_name ?? t('agentLog.without', 'Without {{name}}', { name: previous_agent_name ?? '' })}
          </span>
          {actor_id && <Person id={actor_id} />}
          <span className="text-xs text-muted-foreground">
            <Moment value={created_at} />
          </span>
        </li>
      ))}
    </ul>
  )
}
