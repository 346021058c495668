import type { FlowVariant } from './flowDefinition'

const wordOf = (variant: FlowVariant) => variant.replace('-', '_')

/** The texts of the page that waits until an address is confirmed. */
export const verifyCopyKeys = (variant: FlowVariant) => ({
  headline: `onboarding_v2_verify_${wordOf(variant)}_headline`,
  subcopy:
    variant === 'creator-pass'
      ? 'onboarding_v2_verify_creator_pass_subcopy'
      : `onboarding_v2_verify_${variant}_subcopy_p2`,
  resend: `onboarding_v2_verify_resend_${wordOf(variant)}_p2`,
})

/** The texts of the page where mailed links lead. */
export const confirmCopyKeys = (variant: FlowVariant) => ({
  loadingHeadline: `onboarding_v2_confirm_${wordOf(variant)}_loading_headline_p2`,
  loadingSubcopy: `onboarding_v2_confirm_${wordOf(variant)}_loading_subcopy_p2`,
  successHeadline:
    variant === 'signup'
      ? 'onboarding_v2_confirm_signup_success_headline'
      : `onboarding_v2_confirm_${wordOf(variant)}_success_headline_p2`,
  successSubcopy: `onboarding_v2_confirm_${wordOf(variant)}_success_subcopy_p2`,
})

/** The texts while a workspace is made, for each of its three phases. */
export const transitionCopyKeys = (variant: FlowVariant, phase: 1 | 2 | 3) => ({
  eyebrow: `onboarding_v2_transition_${wordOf(variant)}_phase_${phase}_eyebrow`,
  title: `onboarding_v2_transition_${wordOf(variant)}_phase_${phase}_title`,
  subtitle: `onboarding_v2_transition_${wordOf(variant)}_phase_${phase}_subtitle`,
})
