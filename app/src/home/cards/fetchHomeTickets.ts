import { backendClient } from '~/packages/db/backendClient'
import { shownRows, type CardData, type SnippetOf } from './snippets'

const solved = '(resolved,closed)'

/** Tickets that nobody has solved yet, the newest first. */
export async function fetchHomeTickets(
  workspaceId: string,
  signal: AbortSignal,
): Promise<CardData<SnippetOf<'ticket'>>> {
  const { data, count } = await backendClient
    .from('hub_support_tickets')
    .select('id, priority, subject, created_at', { count: 'exact' })
    .eq('workspace_id', workspaceId)
    .not('status', 'in', solved)
    .order('created_at', { ascending: false })
    .limit(shownRows)
    .abortSignal(signal)
    .throwOnError()
  return {
    count: count ?? 0,
    rows: data.map(({ id, priority, subject, created_at }) => ({
      kind: 'ticket',
      id,
      priority: priority ?? 'medium',
      subject,
      createdIso: created_at,
    })),
  }
}
