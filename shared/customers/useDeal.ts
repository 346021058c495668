import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { recordQuery } from '~/shared/records/recordQuery'

/** A deal with the company and the contact that it belongs to. */
export type WholeDeal = AnswerOf<typeof dealQuery>

/** Everything about one deal; null where there is none, or none for this person. */
export const dealQuery = (workspaceId: string, id: string) => ({
  ...recordQuery('deals', workspaceId, id, () =>
    backendClient
      .from('hub_deals')
      .select(
        '*, company:hub_companies(id, name, logo_url), contact:hub_contacts(id, first_name, last_name, email, phone, mobile, job_title, avatar_url)',
      )
      .is('deleted_at', null),
  ),
  // On the way to the next one the page stands still.
  placeholderData: keepPreviousData,
})

export const useDeal = (id: string) => useQuery(dealQuery(useWorkspaceId(), id))
