import { useQuery } from '@tanstack/react-query'
import { mailCountsQuery } from './mailData'

/** How many proposals of the assistant wait in a mailbox; none while it is off. It comes with the numbers of the lists. */
export function useMailEaPendingCount(mailboxId: string | undefined): number {
  const { data } = useQuery({
    ...mailCountsQuery(mailboxId ?? ''),
    enabled: mailboxId !== undefined,
    select: (counts) => counts.assistant ?? 0,
  })
  return data ?? 0
}
