/*
 * Shows three steps while a workspace is made, with the current one taken from phase. The words
 * come from the active flow where it has its own, with the translated texts handed along as
 * defaults.
 */
import { Building2, DoorOpen, KeyRound, type LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { transitionCopyKeys } from '~/modules/auth/services/flows/flowCopyKeys'
import { useActiveFlow } from '~/modules/auth/services/flows/FlowProvider'
import { useFlowCopy } from '~/modules/auth/services/flows/useFlowCopy'
import { OnboardingStepList } from './OnboardingStepList'

/** While the workspace is made: what is done, and what comes. */
export function CreatingWorkspace({ name, phase }: { name: string; phase: number }) {
  const { t } = useTranslation('onboarding')
  const copy = useFlowCopy()
  const { variant = 'signup' } = useActiveFlow()
  // The title key also serves as id, so it stays the same when the language changes.
  const step = (number: 1 | 2 | 3, icon: LucideIcon, title: string, description: string) => {
    const keys = transitionCopyKeys(variant, number)
    return { id: keys.title, icon, title: copy(keys.title, title), description: copy(keys.subtitle, description) }
  }
  const steps = [
    step(1, KeyRound, t('phase.session', 'Your sign-in'), t('phase.sessionText', 'You will own the workspace')),
    step(
      2,
      Building2,
      t('phase.workspace', 'The workspace'),
      t('phase.workspaceText', 'With its apps and first folders'),
    ),
    step(3, DoorOpen, t('phase.open', 'Opening it'), t('phase.openText', 'You start on its Home')),
  ]
  // phase counts from 0 but the copy keys from 1: phase 0 takes the words of step 1, phase 1 those
  // of step 2, and anything later those of step 3.
  const eyebrow = copy(transitionCopyKeys(variant, phase === 0 ? 1 : phase === 1 ? 2 : 3).eyebrow, '')
  return (
    <BrandedAuthCard title={t('creating', 'Creating {{name}}', { name })} text={eyebrow}>
      <output>
        <OnboardingStepList steps={steps} current={phase} />
      </output>
    </BrandedAuthCard>
  )
}
