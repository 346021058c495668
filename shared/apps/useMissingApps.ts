import { useQuery } from '@tanstack/react-query'
import { buildSettings } from '~/packages/core/buildSettings'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import type { Offers } from '~/shared/nav/featureContext'
import { useNavVisibility } from '~/shared/nav/useNavVisibility'
import type { HomeApp } from './fetchHomeApps'
import { homeAppsQuery } from './homeAppsQuery'
import { offeredAppIds } from './offeredAppIds'
import { useAppWords } from './useAppWords'

/** Apps that the workspace has not switched on, if it wants this person to find them. */
export function useMissingApps(offers: Offers): HomeApp[] {
  const { currentWorkspace } = useCurrentWorkspace()
  const { enabledAppIds, isAdminOrOwner } = useNavVisibility()
  const wordsOf = useAppWords()
  const brand = currentWorkspace?.brand_slug ?? buildSettings.flavour
  const { data: catalogue = [] } = useQuery({ ...homeAppsQuery(brand), enabled: currentWorkspace !== null })
  const finders = currentWorkspace?.settings.app_discovery_visibility
  if (!enabledAppIds || finders === 'nobody' || (finders === 'admins' && !isAdminOrOwner)) return []
  const offered = offeredAppIds(offers)
  return catalogue
    .filter(({ id }) => offered.has(id) && !enabledAppIds.has(id))
    .map((app) => ({ ...app, ...wordsOf(app) }))
}
