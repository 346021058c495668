import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { AnswerOf } from '~/packages/db/answerOf'

/** The tills of a venue, those that are open first. */
export const tillsQuery = (workspaceId: string, venueId: string) =>
  backendQuery(['epos-tills', workspaceId, venueId], () =>
    backendClient
      .from('epos_till_shifts')
      .select()
      .eq('venue_id', venueId)
      .order('closed_at', { ascending: false, nullsFirst: true })
      .order('opened_at', { ascending: false })
      .limit(30),
  )
export type Till = AnswerOf<typeof tillsQuery>[number]

/** One till, however long it is closed, with the entry of the books that holds it, for those who may see them. */
export const closedTillQuery = (tillId: string) =>
  queryOptions({
    queryKey: ['epos-tills', 'closed', tillId],
    queryFn: async () => {
      const source = { source_type: 'till', source_id: tillId }
      const [{ data: till }, { data: entries }] = await Promise.all([
        backendClient.from('epos_till_shifts').select().eq('id', tillId).single().throwOnError(),
        backendClient.from('journal_entries').select('id, reference').match(source).limit(1).throwOnError(),
      ])
      return { till, entry: entries[0] }
    },
  })

/** What is in a till, and how it came there. */
export const tillSumsQuery = (tillId: string) =>
  queryOptions({
    queryKey: ['epos-tills', 'sums', tillId],
    queryFn: async () =>
      (await backendClient.rpc('sum_till', { p_till_shift_id: tillId }).single().throwOnError()).data,
  })
export type TillSums = AnswerOf<typeof tillSumsQuery>

export type TillMovement = {
  id: string
  /** "pay_in" for money into the till; all else takes some out. */
  type: string
  shiftId: string
  reason: string | null
  amount: number
  createdAt: string
}

export const tillMovementsQuery = (workspaceId: string, venueId: string) =>
  queryOptions({
    queryKey: ['epos-tills', 'movements', workspaceId, venueId],
    queryFn: async (): Promise<TillMovement[]> => {
      const { data } = await backendClient
        .from('epos_till_movements')
        .select('id, type, till_shift_id, reason, amount, created_at')
        .eq('venue_id', venueId)
        .order('created_at', { ascending: false })
        .limit(50)
        .throwOnError()
      return data.map(({ till_shift_id: shiftId, created_at: createdAt, ...movement }) => ({
        ...movement,
        shiftId,
        createdAt,
      }))
    },
    enabled: venueId !== '',
  })
