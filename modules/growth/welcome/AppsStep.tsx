import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useAppPresets } from '~/packages/core/rights/useAppPresets'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { useAppRegistryIds, useAppRegistryMeta } from '~/shared/apps/appRegistry'
import { offeredAppIds } from '~/shared/apps/offeredAppIds'
import { useAppWords } from '~/shared/apps/useAppWords'
import { useAllFeatures } from '~/shared/nav/featureContext'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { QueryView } from '~/shared/ui/QueryView'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { AppBundleCard } from './AppBundleCard'
import { StepEnd } from './StepEnd'
import { useCustomersOnboardingWizard } from './useCustomersOnboardingWizard'
import { alwaysOn, appsOf, bundlesOf, bundleWith, notChosen, recommendedBundle, teamSizes, toggled } from './welcome'

/** Apps that show something once they are on. */
function useOfferedApps(): string[] {
  const offered = offeredAppIds(useAllFeatures())
  return useAppRegistryIds().filter((id) => offered.has(id))
}

/** Apps with records of the workspace; they stay on, whatever is chosen. */
function useAppsInUse() {
  const p_workspace_id = useWorkspaceId()
  return useQuery(
    backendQuery(['apps-in-use', p_workspace_id], () =>
      backendClient.rpc('get_apps_in_use', { p_workspace_id }, { get: true }),
    ),
  )
}

/** The names of apps, as a list within a sentence. */
function useAppNames() {
  const { i18n } = useTranslation('welcome')
  const apps = useAppRegistryMeta()
  const wordsOf = useAppWords()
  const nameOf = (id: string) => wordsOf({ id, name: apps.get(id)?.label ?? id, description: null }).name
  return { nameOf, namesOf: (ids: string[]) => new Intl.ListFormat(i18n.language).format(ids.map(nameOf)) }
}

/** A bundle that fits the team, or single apps. */
export function AppsStep() {
  const { t } = useTranslation('welcome')
  const { currentWorkspace } = useCurrentWorkspace()
  const { data, updateData, saveApps, currentStep, setCurrentStep } = useCustomersOnboardingWizard()
  const presets = useAppPresets()
  const allApps = useAppRegistryIds()
  const offered = useOfferedApps()
  const [isSingle, setSingle] = useState(false)
  const bundles = bundlesOf(presets.data ?? [], offered, currentWorkspace?.brand_slug ?? null)
  const inUse = useAppsInUse()
  const chosen = bundleWith(bundles, data.selectedApps, offered, inUse.data)
  const recommended = recommendedBundle(data.teamSize)

  const save = useMutation({
    mutationFn: () => saveApps(chosen?.id),
    onSuccess: () => setCurrentStep(currentStep + 1),
    meta: { failureTitle: t('apps.notSaved', 'The apps could not be switched on') },
  })
  return (
    <form
      className="grid grid-cols-1 gap-4"
      onSubmit={(event) => {
        event.preventDefault()
        save.mutate()
      }}
    >
      <SegmentedRadioGroup
        isWide
        label={t('apps.size', 'How many people work with you?')}
        options={teamSizes.map(({ value, label }) => ({ value, label: t(label.key, label.english) }))}
        value={data.teamSize}
        onChange={(teamSize) => updateData({ teamSize })}
      />
      <QueryView query={presets} size="panel" errorTitle={t('apps.failed', 'The bundles could not be loaded')}>
        {() => (
          <div role="radiogroup" aria-label={t('apps.bundles', 'Bundles of apps')} className="grid grid-cols-1 gap-2">
            {bundles.map((bundle) => (
              <AppBundleCard
                key={bundle.id}
                bundle={bundle}
                count={appsOf(bundle, offered).filter((id) => offered.includes(id)).length}
                isChosen={bundle === chosen}
                isRecommended={bundle.id === recommended}
                onChoose={() => updateData({ selectedApps: appsOf(bundle, allApps) })}
              />
            ))}
          </div>
        )}
      </QueryView>
      <Button variant="ghost" aria-expanded={isSingle} onClick={() => setSingle(!isSingle)}>
        {t('apps.single', 'Choose single apps')}
      </Button>
      {isSingle && <SingleApps />}
      {inUse.data && <WhatChanges inUse={inUse.data} />}
      <StepEnd loading={save.isPending} />
    </form>
  )
}

/** Says before it happens which apps everybody loses by the choice, and which stay without being chosen. */
function WhatChanges({ inUse }: { inUse: string[] }) {
  const { t } = useTranslation('welcome')
  const { data } = useCustomersOnboardingWizard()
  const { isAppEnabled } = useModuleAccess()
  const { namesOf } = useAppNames()
  const { stay, go } = notChosen(useOfferedApps().filter(isAppEnabled), data.selectedApps, inUse)
  return (
    <output className="grid gap-1 text-sm text-muted-foreground">
      {stay.length > 0 && (
        <span>{t('apps.stay', 'These stay, as you use them already: {{apps}}.', { apps: namesOf(stay) })}</span>
      )}
      {go.length > 0 && (
        <span>
          {t('apps.go', 'These will be hidden for everyone: {{apps}}. You can switch them on again at any time.', {
            apps: namesOf(go),
          })}
        </span>
      )}
    </output>
  )
}

function SingleApps() {
  const { t } = useTranslation('welcome')
  const ids = useOfferedApps().filter((id) => !alwaysOn.includes(id))
  const { nameOf } = useAppNames()
  const { data: inUse = [] } = useAppsInUse()
  const { data, updateData } = useCustomersOnboardingWizard()
  return (
    <fieldset className="grid grid-cols-2 gap-x-4 gap-y-3">
      <legend className="sr-only">{t('apps.single', 'Choose single apps')}</legend>
      {ids.map((id) => (
        <Checkbox
          key={id}
          label={nameOf(id)}
          help={inUse.includes(id) ? t('apps.inUse', 'In use') : undefined}
          disabled={inUse.includes(id)}
          value={inUse.includes(id) || data.selectedApps.includes(id)}
          onChange={() => updateData({ selectedApps: toggled(data.selectedApps, id) })}
        />
      ))}
    </fieldset>
  )
}
