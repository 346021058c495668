import { StepButtons } from '~/modules/auth/services/wizard/StepButtons'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { useCustomersOnboardingWizard } from './useCustomersOnboardingWizard'

/** Onward, back, or past the step. */
export function StepEnd({ loading = false }: { loading?: boolean }) {
  const { t } = useTranslation('welcome')
  const { currentStep, setCurrentStep } = useCustomersOnboardingWizard()
  return (
    <>
      <StepButtons loading={loading} onBack={currentStep > 0 ? () => setCurrentStep(currentStep - 1) : undefined} />
      <Button variant="link" disabled={loading} onClick={() => setCurrentStep(currentStep + 1)}>
        {t('skip', 'Skip this step')}
      </Button>
    </>
  )
}
