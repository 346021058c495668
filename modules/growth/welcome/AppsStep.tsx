import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useAppPresets } from '~/packages/core/rights/useAppPresets'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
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
import { alwaysOn, appsOf, bundlesOf, bundleWith, recommendedBundle, teamSizes, toggled } from './welcome'

/** Apps that show something once they are on. */
function useOfferedApps(): string[] {
  const offered = offeredAppIds(useAllFeatures())
  return useAppRegistryIds().filter((id) => offered.has(id))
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
  const chosen = bundleWith(bundles, data.selectedApps, offered)
  const recommended = recommendedBundle(data.teamSize)

  const save = useMutation({
    mutationFn: () => saveApps(chosen?.id),
    onSuccess: () => setCurrentStep(currentStep + 1),
    meta: { failureTitle: t('apps.notSaved', 'The apps could not be switched on') },
  })
  return (
    <form
      className="grid gap-4"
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
          <div role="radiogroup" aria-label={t('apps.bundles', 'Bundles of apps')} className="grid gap-2">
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
      <StepEnd loading={save.isPending} />
    </form>
  )
}

function SingleApps() {
  const { t } = useTranslation('welcome')
  const apps = useAppRegistryMeta()
  const ids = useOfferedApps().filter((id) => !alwaysOn.includes(id))
  const wordsOf = useAppWords()
  const { data, updateData } = useCustomersOnboardingWizard()
  return (
    <fieldset className="grid grid-cols-2 gap-x-4 gap-y-3">
      <legend className="sr-only">{t('apps.single', 'Choose single apps')}</legend>
      {ids.map((id) => (
        <Checkbox
          key={id}
          label={wordsOf({ id, name: apps.get(id)?.label ?? id, description: null }).name}
          value={data.selectedApps.includes(id)}
          onChange={() => updateData({ selectedApps: toggled(data.selectedApps, id) })}
        />
      ))}
    </fieldset>
  )
}
