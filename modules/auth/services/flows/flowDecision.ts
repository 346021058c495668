import { isFlowPreview } from '~/modules/auth/services/signIn/flowRequest'
import { flowVariants, servesScreen, type FlowScreen, type FlowVariant } from './flowDefinition'
import type { ResolvedOnboardingFlow } from './resolvedFlow'

export type FlowDecision = {
  status: 'active' | 'pending' | 'inactive'
  variant?: FlowVariant
  flow?: ResolvedOnboardingFlow
}

const variantNamed = (name: string | null): FlowVariant | undefined =>
  flowVariants.find((variant) => variant === name?.replace('_', '-'))

/** The variant that an address of the confirm page shows as a preview. */
export function confirmPreviewVariant(address: string, origin = location.origin): FlowVariant | undefined {
  const url = URL.parse(address, origin)
  if (url?.origin !== origin || url.pathname !== '/auth/confirm') return undefined
  const query = url.searchParams
  if (query.get('brand') !== 'glimmora' || !isFlowPreview(query)) return undefined
  return variantNamed(query.get('variant')) ?? 'login'
}

/** The variant that an address shows to whoever tries a flow out before it is live. */
export function previewVariant(path: string, query: URLSearchParams): FlowVariant | undefined {
  // Without a preset only the sister brand has one to show there.
  if (path === '/auth/confirm' && !query.get('preset')) return confirmPreviewVariant(`${path}?${query}`)
  if (!isFlowPreview(query)) return undefined
  return variantNamed(query.get('variant')) ?? (['/auth/login', '/auth/confirm'].includes(path) ? 'login' : 'signup')
}

/** The variant that the people of a brand get on a page. */
export function variantOf(path: string, query: URLSearchParams): FlowVariant {
  if (query.get('flow') === 'creator_pass') return 'creator-pass'
  const isNewcomer = path === '/auth/confirm' ? query.get('type') === 'signup' : path !== '/auth/login'
  return isNewcomer && screenOf(path) ? 'signup' : 'login'
}

const screens: Record<string, FlowScreen | undefined> = {
  '/auth/login': 'login',
  '/auth/signup': 'signup',
  '/auth/verify-email': 'verify',
  '/auth/confirm': 'confirm',
  '/auth/onboarding': 'transition',
}

/** The screen of a flow that a page shows. */
export const screenOf = (path: string): FlowScreen | undefined => screens[path]

/** Whether a flow takes the place of the usual pages for a brand's people. */
export function decideFlow(
  flow: ResolvedOnboardingFlow | null | undefined,
  variant: FlowVariant,
  screen?: FlowScreen,
): FlowDecision {
  const isLive = flow?.mode === 'live' && flow.renderer === 'onboarding-v2'
  const isServed = flow ? servesScreen(flow.definition, variant, screen) : true
  return isLive && isServed ? { status: 'active', variant, flow } : { status: 'inactive' }
}
