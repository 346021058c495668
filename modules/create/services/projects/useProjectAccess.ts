import { useQuery } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useFolderRights } from '~/packages/core/people/useFolderRights'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { MovedProject } from './listedProject'

/** What colleagues have to themselves and shared with the person, with the role that they gave. */
const keptByOthersQuery = (workspaceId: string) =>
  backendQuery(['design-collaborators', workspaceId, 'mine'], () =>
    backendClient.rpc('my_kept_grants', undefined, { get: true }),
  )

type Access = {
  canEdit: boolean
  /** Where it lies, and when it goes, is theirs to decide. */
  canPlace: boolean
}

/** Tells what the person may do with a project, beside their right to work in Create. */
export function useProjectAccess(): (project: Pick<MovedProject, 'id' | 'folder_id' | 'created_by'>) => Access {
  const userId = useUserId()
  const rightsIn = useFolderRights()
  const { data: kept = [] } = useQuery(keptByOthersQuery(useWorkspaceId()))
  return ({ id, folder_id, created_by }) => {
    if (created_by === userId) return { canEdit: true, canPlace: true }
    const roles = kept.filter(({ design_id }) => design_id === id).map(({ role }) => role)
    if (roles.length > 0) return { canEdit: roles.includes('editor'), canPlace: false }
    const rights = rightsIn(folder_id)
    return { canEdit: rights?.canEdit !== false, canPlace: rights?.canMove !== false }
  }
}
