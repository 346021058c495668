import { Suspense, useMemo } from 'react'
import { CardPreview } from '~/modules/auth/services/frame/cardPreview'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import type { FlowDecision } from './flowDecision'
import type { FlowDefinition, FlowVariant } from './flowDefinition'
import { OnboardingFlowContext } from './FlowProvider'
import { OnboardingBrandLockup } from './OnboardingBrandLockup'

const CheckEmailScreen = lazyPart(() =>
  import('~/modules/auth/mailedLinks/CheckEmailScreen').then((file) => file.CheckEmailScreen),
)
const cards = () => import('~/modules/auth/mailedLinks/ConfirmCards')
const ConfirmQuestion = lazyPart(() => cards().then((file) => file.ConfirmQuestion))
const ConfirmDone = lazyPart(() => cards().then((file) => file.ConfirmDone))
const CreatingWorkspace = lazyPart(() =>
  import('~/modules/auth/onboarding/CreatingWorkspace').then((file) => file.CreatingWorkspace),
)

type Props = {
  /** Also one that is not saved yet. */
  definition: FlowDefinition
  variant: FlowVariant
  screen: 'verify' | 'confirm' | 'transition'
  /** Of a transition the phase, from 0 on; of a confirmation 1 once it worked. */
  state: number
}

const email = 'maya@example.com'
const card = { mark: <OnboardingBrandLockup /> }

/** A page of the way in as a flow words it. It is the page itself, and asks nobody for anything. */
export function FlowScreenPreview({ definition, variant, screen, state }: Props) {
  const decision = useMemo((): FlowDecision => {
    const flow = { presetKey: '', presetDisplayName: '', mode: 'preview', flowKey: '', definition } as const
    return { status: 'active', variant, flow: { ...flow, renderer: 'onboarding-v2' } }
  }, [definition, variant])
  const link = { isNewcomer: variant !== 'login', email }
  return (
    <CardPreview value={card}>
      <OnboardingFlowContext value={decision}>
        <Suspense fallback={null}>
          {screen === 'verify' && <CheckEmailScreen email={email} />}
          {screen === 'confirm' && (state === 1 ? <ConfirmDone link={link} /> : <ConfirmQuestion link={link} />)}
          {screen === 'transition' && <CreatingWorkspace name="Halden" phase={state} />}
        </Suspense>
      </OnboardingFlowContext>
    </CardPreview>
  )
}
