/*
 * Puts together what the app switches show: the catalogue, narrowed to the apps that are offered,
 * with words, icon and beta mark added and the on or off state worked out from the membership.
 * Saving is passed through from `useAppSwitch`.
 */
import { useQuery } from '@tanstack/react-query'
import { buildSettings } from '~/packages/core/buildSettings'
import { enabledApps } from '~/packages/core/rights/enabledApps'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useAppRegistryMeta } from '~/shared/apps/appRegistry'
import { homeAppsQuery } from '~/shared/apps/homeAppsQuery'
import { offeredAppIds } from '~/shared/apps/offeredAppIds'
import { useAppSwitch } from '~/shared/apps/useAppSwitch'
import { useAppWords } from '~/shared/apps/useAppWords'
import { useAllFeatures } from '~/shared/nav/featureContext'

/** The apps of the workspace, each on or off for everybody in it. */
export function useAppSwitches() {
  const { currentWorkspace, currentMembership } = useCurrentWorkspace()
  // Without a workspace, or with one that has no brand, the catalogue of the build's own flavour
  // is used.
  const catalogue = useQuery(homeAppsQuery(currentWorkspace?.brand_slug ?? buildSettings.flavour))
  const meta = useAppRegistryMeta()
  const wordsOf = useAppWords()
  const offered = offeredAppIds(useAllFeatures())
  const { apps: on, isAllAppsIncluded } = enabledApps(currentMembership?.apps ?? [])
  const save = useAppSwitch()
  // `apps` stays undefined until the catalogue has loaded, which is how the list knows to show its
  // skeleton. Fields from `wordsOf` replace those of the same name in the app. An app is on if all
  // are included or its lower-case id is in the set, so `Notes` is looked up as `notes`.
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
