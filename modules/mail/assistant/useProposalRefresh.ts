import { useQueryClient } from '@tanstack/react-query'
import { refreshMail } from '~/modules/mail/services/mailQueries'
import { catchUpKey } from '~/shared/catchUp/catchUpData'
import { eaKeys } from './assistantData'

/** What a decision on proposals may have changed, read anew. */
export function useProposalRefresh() {
  const queryClient = useQueryClient()
  return async () => {
    const lists = [eaKeys.actions, 'timeline', 'my-tasks', catchUpKey]
    await Promise.all([
      refreshMail(queryClient),
      ...lists.map((name) => queryClient.invalidateQueries({ queryKey: [name] })),
    ])
  }
}
