/*
 * Gathers what a navigation settings page needs for the current workspace. The feature registry
 * supplies the sections, while the membership's nav_items rows give the arrangement and the hidden
 * items. The two mutations write through navigationData and then invalidate the workspaces
 * queries, so nothing is patched by hand here.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useAllFeatures } from '~/shared/nav/featureContext'
import { arrangementOf } from '~/shared/nav/groupNavItemsForCustomisation'
import { navSections } from '~/shared/nav/navSections'
import { forgetArrangement, saveNavItems } from './navigationData'

export function useNavigationSettings() {
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { navigation } = useAllFeatures()
  const { currentMembership } = useCurrentWorkspace()
  const rows = currentMembership?.nav_items ?? []
  // Spread into both mutations. The promise is returned on purpose: a mutation stays pending until
  // the active workspaces queries have been fetched again.
  const refresh = { onSuccess: () => queryClient.invalidateQueries({ queryKey: ['workspaces'] }) }
  const save = useMutation({
    mutationFn: (changes: Parameters<typeof saveNavItems>[1]) => saveNavItems(workspaceId, changes),
    ...refresh,
  })
  const reset = useMutation({ mutationFn: () => forgetArrangement(workspaceId), ...refresh })
  return {
    sections: navSections(navigation).filter((section) => section.groups.length > 0 && section.id !== 'catchUp'),
    arrangement: arrangementOf(rows),
    isArranged: rows.some((row) => row.position !== null || row.group_id !== null),
    hidden: new Set(rows.filter((row) => !row.enabled).map((row) => row.nav_item_id)),
    save,
    reset,
  }
}
