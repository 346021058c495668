import { createContext, useContext, type ReactNode } from 'react'
import { useLocation } from 'react-router'
import { signupBrand } from '~/modules/auth/services/signIn/signupBrand'
import type { FlowDecision } from './flowDecision'
import { useOnboardingFlow } from './useOnboardingFlow'

/** The flow that the screens below follow; outside of it there is none. */
export const OnboardingFlowContext = createContext<FlowDecision>({ status: 'inactive' })

export const useActiveFlow = () => useContext(OnboardingFlowContext)

/** Lets the screens below speak as the brand of the address wants it. */
export function FlowProvider({ children }: { children: ReactNode }) {
  const { pathname, search } = useLocation()
  const decision = useOnboardingFlow(pathname, new URLSearchParams(search), signupBrand())
  if (decision.status === 'pending') return null
  return <OnboardingFlowContext value={decision}>{children}</OnboardingFlowContext>
}
