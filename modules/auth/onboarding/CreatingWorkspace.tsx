import { Building2, DoorOpen, KeyRound } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { BrandedAuthCard } from '~/modules/auth/frame/BrandedAuthCard'
import { useFlowCopy } from '~/modules/auth/flows/useFlowCopy'
import { OnboardingStepList } from './OnboardingStepList'

/** While the workspace is made: what is done, and what comes. */
export function CreatingWorkspace({ name, phase }: { name: string; phase: number }) {
  const { t } = useTranslation('onboarding')
  const copy = useFlowCopy()
  const steps = [
    {
      id: 'session',
      icon: KeyRound,
      title: copy('onboarding_v2_transition_signup_phase_1_title', 'Your sign-in'),
      description: copy('onboarding_v2_transition_signup_phase_1_subtitle', 'It will belong to you'),
    },
    {
      id: 'workspace',
      icon: Building2,
      title: copy('onboarding_v2_transition_signup_phase_2_title', 'The workspace'),
      description: copy('onboarding_v2_transition_signup_phase_2_subtitle', 'With its apps and first folders'),
    },
    {
      id: 'open',
      icon: DoorOpen,
      title: copy('onboarding_v2_transition_signup_phase_3_title', 'Opening it'),
      description: copy('onboarding_v2_transition_signup_phase_3_subtitle', 'You start on its Home'),
    },
  ]
  return (
    <BrandedAuthCard title={t('creating', 'Creating {{name}}', { name })}>
      <output>
        <OnboardingStepList steps={steps} current={phase} />
      </output>
    </BrandedAuthCard>
  )
}
