import { backendClient } from '~/packages/db/backendClient'
import { ofCustomers } from '~/shared/feedback/productReports'
import { shownRows, type CardData, type SnippetOf } from './snippets'

const solved = '(resolved,closed)'

/** What customers wait for, the newest first. Reports about the product itself are no business of theirs. */
export async function fetchHomeTickets(
  workspaceId: string,
  signal: AbortSignal,
): Promise<CardData<SnippetOf<'ticket'>>> {
  const { data, count } = await backendClient
    .from('hub_support_tickets')
    .select('id, priority, subject, created_at', { count: 'exact' })
    .eq('workspace_id', workspaceId)
    .or(ofCustomers)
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
