import { useMutation } from '@tanstack/react-query'
import { WorkspaceEmailCode } from '~/modules/auth/services/address/WorkspaceEmailCode'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { TextField } from '~/shared/ui/TextField'
import { useCustomersOnboardingWizard } from './useCustomersOnboardingWizard'

/** Proves that what customers write to the company reaches it. */
export function AddressStep({ workspaceId, onEnd }: { workspaceId: string; onEnd: () => Promise<void> }) {
  const { t } = useTranslation('welcome')
  const { data, updateData, saveBasics, currentStep, setCurrentStep } = useCustomersOnboardingWizard()
  const end = useMutation({
    mutationFn: onEnd,
    meta: { failureTitle: t('notFinished', 'The last step could not be saved') },
  })
  return (
    <div className="grid gap-4">
      <TextField
        size="lg"
        label={t('brand.email', 'Email address')}
        type="email"
        autoComplete="email"
        value={data.businessEmail}
        onChange={(businessEmail) => updateData({ businessEmail })}
      />
      <WorkspaceEmailCode
        workspaceId={workspaceId}
        email={data.businessEmail}
        onBefore={() => saveBasics('businessEmail')}
        onComplete={() => end.mutate()}
      />
      <Button variant="ghost" size="lg" disabled={end.isPending} onClick={() => setCurrentStep(currentStep - 1)}>
        {t('onboarding:back', 'Back')}
      </Button>
      <Button variant="link" loading={end.isPending} onClick={() => end.mutate()}>
        {t('skip', 'Skip this step')}
      </Button>
    </div>
  )
}
