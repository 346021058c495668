import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { logSharing } from '~/modules/create/services/logEditorAuditEvent'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ShareGrant, ShareGrantRequest } from '~/shared/sharing/recipients'
import { showToast } from '~/shared/ui/showToast'
import { collaboratorsQuery, grantAccess, removeAccess, updateRole } from '~/modules/create/services/collaboratorsData'

const nobody: ShareGrant[] = []

/** Who was given access to a design, and how to change that. */
export function useDesignCollaborators(design: { id: string; name: string }) {
  const { id: designId } = design
  const { t } = useTranslation('sharing')
  const queryClient = useQueryClient()
  const query = collaboratorsQuery(designId)
  const { data: grants = nobody } = useQuery(query)
  const refresh = () => queryClient.invalidateQueries({ queryKey: query.queryKey })

  const changing = useMutation({
    meta: { failureTitle: t('shareCollaboratorList.failedToUpdateRole', 'Failed to update role') },
    mutationFn: ({ id, role }: { id: string; role: string }) => updateRole(id, role),
    onSuccess: () => {
      showToast({ title: t('shareCollaboratorList.roleUpdated', 'Role updated') })
      return refresh()
    },
  })
  const removing = useMutation({
    meta: { failureTitle: t('shareCollaboratorList.failedToRemoveCollaborator', 'Failed to remove collaborator') },
    mutationFn: ({ id }: ShareGrant) => removeAccess(id),
    onSuccess: () => {
      showToast({ title: t('shareCollaboratorList.collaboratorRemoved', 'Collaborator removed') })
      return refresh()
    },
  })
  return {
    grants,
    busyId: changing.isPending ? changing.variables.id : removing.isPending ? removing.variables.id : undefined,
    updateCollaboratorRole: ({ id }: ShareGrant, role: string) => changing.mutate({ id, role }),
    removeCollaborator: (grant: ShareGrant) => removing.mutate(grant),
    giveAccess: async (request: ShareGrantRequest) => {
      await grantAccess(designId, request)
      const isOutside = !request.principalUserId && !request.principalGroupId
      if (isOutside) logSharing('external_share', designId, design)
      await refresh()
    },
  }
}
