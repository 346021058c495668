import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import {
  enqueueWorkspaceMigration,
  forgetLegacyWorkspaces,
  legacyWorkspacesQuery,
  migrationStatusQuery,
} from './migrationData'
import { useCameFromGlimmora } from './useCameFromGlimmora'
import { watchMigration } from './watchedMigration'

/** The workspaces that the person has at the old platform. Nobody is asked there for people who never used it. */
export function useLegacyWorkspaces() {
  const userId = useUserId()
  const isKnownThere = useCameFromGlimmora()
  return useQuery({ ...legacyWorkspacesQuery(userId), enabled: userId !== '' && isKnownThere })
}

/** Has a workspace brought over, and follows it from there on. */
export function useEnqueueWorkspaceMigration() {
  const { t } = useTranslation('migration')
  const queryClient = useQueryClient()
  const userId = useUserId()
  return useMutation({
    mutationFn: enqueueWorkspaceMigration,
    meta: { failureTitle: t('notBegun', 'The workspace could not be brought over') },
    onSuccess: async ({ migrationId }, { legacyWorkspaceId }) => {
      watchMigration(migrationId)
      queryClient.setQueryData(legacyWorkspacesQuery(userId).queryKey, (known) => {
        const workspaces = known?.workspaces.map((one) =>
          one.legacyWorkspaceId === legacyWorkspaceId ? { ...one, migrationStatus: 'pending', migrationId } : one,
        )
        return workspaces && { workspaces }
      })
      forgetLegacyWorkspaces(userId)
      await queryClient.invalidateQueries({ queryKey: migrationStatusQuery(migrationId).queryKey })
    },
    // A workspace that was refused may be gone over there.
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['legacy-workspaces'] }),
  })
}
