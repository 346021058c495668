import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { homeAppsQuery } from '~/app/src/home/apps/homeAppsQuery'
import { buildSettings } from '~/packages/core/buildSettings'
import { enabledApps } from '~/packages/core/rights/enabledApps'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useAppRegistryIds, useAppRegistryMeta } from '~/shared/apps/appRegistry'
import { offeredAppIds } from '~/shared/apps/offeredAppIds'
import { useAppWords } from '~/shared/apps/useAppWords'
import { useAllFeatures } from '~/shared/nav/featureContext'
import { saveApps } from './navigationData'

/** The apps of the workspace, each on or off for everybody in it. */
export function useAppSwitches() {
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { currentWorkspace, currentMembership } = useCurrentWorkspace()
  const catalogue = useQuery(homeAppsQuery(currentWorkspace?.brand_slug ?? buildSettings.flavour))
  const everyId = useAppRegistryIds()
  const meta = useAppRegistryMeta()
  const wordsOf = useAppWords()
  const offered = offeredAppIds(useAllFeatures())
  const { apps: on, isAllAppsIncluded } = enabledApps(currentMembership?.apps ?? [])
  const save = useMutation({
    mutationFn: ({ appId, enabled }: { appId: string; enabled: boolean }) => {
      // Without any row all apps are on; the first one to go must not take the others along.
      if (isAllAppsIncluded && everyId.length === 0) throw new Error('The catalogue of apps could not be read')
      const others = isAllAppsIncluded ? everyId.map((id) => ({ app_id: id, enabled: true })) : []
      return saveApps(workspaceId, [...others.filter(({ app_id }) => app_id !== appId), { app_id: appId, enabled }])
    },
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['workspaces'] }),
  })
  return {
    apps: catalogue.data
      ?.filter(({ id }) => offered.has(id))
      .map((app) => ({
        ...app,
        ...wordsOf(app),
        icon: meta.get(app.id)?.icon,
        isBeta: meta.get(app.id)?.isBeta,
        isOn: isAllAppsIncluded || on.has(app.id.toLowerCase()),
      })),
    save,
  }
}
