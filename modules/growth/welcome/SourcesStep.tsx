import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ErpSystemCard, ImportSourceCard } from './SourceCards'
import { StepEnd } from './StepEnd'
import { useCustomersOnboardingWizard } from './useCustomersOnboardingWizard'
import { erpSystems, hasErpSystems, importSources } from './welcome'

/** Where customers, and in larger companies the books, are today. */
export function SourcesStep() {
  const { t } = useTranslation('welcome')
  const { data, currentStep, setCurrentStep } = useCustomersOnboardingWizard()
  return (
    <form
      className="grid gap-4"
      onSubmit={(event) => {
        event.preventDefault()
        setCurrentStep(currentStep + 1)
      }}
    >
      <fieldset className="grid gap-2">
        <legend className="mb-2 text-sm font-medium">{t('sources.contacts', 'Contacts and companies')}</legend>
        {importSources.map((source, index) => (
          <ImportSourceCard key={source.id} source={source} index={index} />
        ))}
      </fieldset>
      {hasErpSystems(data.teamSize) && (
        <fieldset className="grid gap-2">
          <legend className="mb-2 text-sm font-medium">{t('sources.books', 'Books')}</legend>
          {erpSystems.map((system, index) => (
            <ErpSystemCard key={system.id} system={system} index={index} />
          ))}
        </fieldset>
      )}
      <StepEnd />
    </form>
  )
}
