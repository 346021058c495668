export type GrantConditions = {
  acceleration_trigger?: string | null
  acceleration_percent?: number | null
  leaver_good?: string | null
  leaver_bad?: string | null
  post_termination_exercise_months?: number | null
  early_exercise_allowed?: boolean | null
  election_83b_eligible?: boolean | null
  election_83b_filed_at?: string | null
}

/** The terms of a grant, as a written agreement has to repeat them. */
export function buildGrantTermsInstruction(conditions: GrantConditions | null | undefined): string | undefined {
  if (!conditions) return undefined
  const { acceleration_trigger: trigger, acceleration_percent: percent } = conditions
  const { leaver_good, leaver_bad, post_termination_exercise_months: months } = conditions
  const words = (value: string) => value.replaceAll('_', ' ')
  const sentences = [
    trigger && trigger !== 'none'
      ? `Change-of-control acceleration: ${trigger}-trigger, ${percent ?? 100}% of unvested options accelerate.`
      : 'No change-of-control acceleration.',
    leaver_good && `Good-leaver treatment of unvested options: ${words(leaver_good)}.`,
    leaver_bad && `Bad-leaver treatment of unvested options: ${words(leaver_bad)}.`,
    typeof months === 'number' && `Post-termination exercise window: ${months} months for vested options.`,
    conditions.early_exercise_allowed && 'Early exercise of unvested options is permitted.',
    conditions.election_83b_eligible && 'This grant is eligible for an 83(b) election (US).',
  ]
  return `Apply these specific terms exactly where relevant: ${sentences.filter(Boolean).join(' ')}`
}
