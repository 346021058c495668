/*
 * Asks for the workspace name, the country and the region in the first step of the wizard, and for
 * the person's name if asksName is set. The checks of the wizard decide whether the form may go on
 * to step 1, and this step turns their results into words. Missing answers are pointed out only
 * after a first try.
 */
import { useMemo } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { RoadForm } from '~/modules/auth/services/frame/RoadForm'
import { RegionChoice } from '~/modules/auth/services/regions/RegionChoice'
import { StepButtons } from '~/modules/auth/services/wizard/StepButtons'
import { countryOptions } from '~/packages/core/countries'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Combobox } from '~/shared/ui/Combobox'
import { TextField } from '~/shared/ui/TextField'
import type { Wizard } from './useWizard'
import { isWizardStepComplete, nameProblem } from './wizard'
import { checkProtectedWorkspaceName } from '~/packages/core/hosts/protectedNames'

export function NameStep({ data, change, goTo, asksName }: Wizard & { asksName: boolean }) {
  const { t, i18n } = useTranslation('onboarding')
  // The names of the countries depend on the language, so the list is built again only when that
  // changes.
  const countries = useMemo(() => countryOptions(i18n.language), [i18n.language])
  const problem = nameProblem(data)
  // Spaces alone do not count as a name. The check stands apart from the step's own because that
  // one gets only the data and cannot know whether the name was asked for.
  const isNameless = asksName && !data.personName.trim()
  // The keys are the results of nameProblem, so a new kind of problem needs its words here.
  // 'missing' waits until somebody tries to go on, while the other three show as soon as they are
  // typed.
  const problems = {
    missing: t('name.missing', 'Give your workspace a name'),
    platform: t('name.platform', 'This name is reserved. Choose another one'),
    brand: t('name.brand', 'This is the name of a well-known company. Confirm below that you represent it'),
    taken: t('name.taken', 'This name is taken. Try adding your city or what you do'),
  }
  // Looks at the name itself and not at problem. The checkbox thus depends on the name alone and
  // does not vanish through being ticked.
  const isWellKnown = checkProtectedWorkspaceName(data.workspaceName).reason === 'brand'

  // Both conditions are needed: the step must be complete and the person named where that was
  // asked. Clearing the country stores an empty string, which then shows as missing after a try.
  return (
    <RoadForm isReady={isWizardStepComplete(0, data) && !isNameless} onSubmit={() => goTo(1)}>
      {(isTried) => (
        <>
          {asksName && (
            <TextField
              size="lg"
              label={t('signup:name', 'Your name')}
              name="name"
              autoComplete="name"
              autoFocus
              value={data.personName}
              onChange={(personName) => change({ personName })}
              problem={
                isTried && isNameless
                  ? t('signup:nameMissing', 'Your colleagues need a name to know you by')
                  : undefined
              }
            />
          )}
          <TextField
            size="lg"
            label={t('name.label', 'Workspace name')}
            name="organization"
            autoComplete="organization"
            maxLength={80}
            autoFocus={!asksName}
            value={data.workspaceName}
            onChange={(workspaceName) => change({ workspaceName })}
            problem={problem && (isTried || problem !== 'missing') ? problems[problem] : undefined}
          />
          {isWellKnown && (
            <Checkbox
              label={t('name.claim', 'I represent this company')}
              value={data.brandOwnershipClaim}
              onChange={(brandOwnershipClaim) => change({ brandOwnershipClaim })}
            />
          )}
          <Combobox
            size="lg"
            label={t('country.label', 'Country')}
            options={countries}
            value={data.country}
            onChange={(country) => change({ country: country ?? '' })}
            problem={
              isTried && !data.country
                ? t('country.missing', 'Choose a country. Taxes and forms depend on it')
                : undefined
            }
          />
          <RegionChoice />
          <StepButtons />
        </>
      )}
    </RoadForm>
  )
}
