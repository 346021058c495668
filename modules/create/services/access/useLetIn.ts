import { useQueryClient } from '@tanstack/react-query'
import { collaboratorsQuery } from '~/modules/create/services/collaboratorsData'
import { giveAccess } from './giveAccess'

/** Lets colleagues read a project, and shows them among those who can. */
export function useLetIn(projectId: string): (personId: string) => Promise<void> {
  const queryClient = useQueryClient()
  return async (personId) => {
    await giveAccess(projectId, personId)
    await queryClient.invalidateQueries({ queryKey: collaboratorsQuery(projectId).queryKey })
  }
}
