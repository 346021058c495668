import type { Award } from '~/modules/people/setup/leave/useRegulations'
import type { Arrangement } from './arrangementsData'

export type ArrangementForm = Omit<Arrangement, 'id' | 'workspace_id' | 'created_at' | 'updated_at' | 'created_by'>

export const arrangementFormOf = (stored?: Arrangement): ArrangementForm => ({
  name: stored?.name ?? '',
  document_type: stored?.document_type ?? 'employment_contract',
  contract_type: stored?.contract_type ?? 'full_time',
  content: stored?.content ?? '',
  entity_id: stored?.entity_id ?? null,
  annual_leave_days: stored?.annual_leave_days ?? null,
  sick_leave_days: stored?.sick_leave_days ?? null,
  hospitalisation_leave_days: stored?.hospitalisation_leave_days ?? null,
  maternity_leave_days: stored?.maternity_leave_days ?? null,
  paternity_leave_days: stored?.paternity_leave_days ?? null,
  compassionate_leave_days: stored?.compassionate_leave_days ?? null,
  unpaid_leave_allowed: stored?.unpaid_leave_allowed ?? true,
  leave_accrual_method: stored?.leave_accrual_method ?? 'annual',
  leave_carry_over: stored?.leave_carry_over ?? false,
  max_carry_over_days: stored?.max_carry_over_days ?? null,
  probation_months: stored?.probation_months ?? null,
  notice_period_months: stored?.notice_period_months ?? null,
})

/** What the law grants, as the terms of a contract. Leave of parents is written in days of the calendar. */
export const termsOfAward = (award: Award): Partial<ArrangementForm> => ({
  annual_leave_days: award.annual_leave_days,
  sick_leave_days: award.sick_leave_days,
  hospitalisation_leave_days: award.hospitalisation_leave_days,
  maternity_leave_days: award.maternity_leave_weeks * 7,
  paternity_leave_days: award.paternity_leave_weeks * 7,
  compassionate_leave_days: award.compassionate_leave_days,
  unpaid_leave_allowed: award.unpaid_leave_allowed,
  leave_accrual_method: award.accrual_method,
  leave_carry_over: award.carry_over_allowed,
  max_carry_over_days: award.max_carry_over_days,
  probation_months: award.probation_months,
  notice_period_months: award.notice_period_months,
})

const improving =
  'Improve and enhance this existing contract document. Make the language more professional, ensure legal completeness, fix any formatting issues, and add any missing standard clauses. Keep the same structure but make it better.'

/** What the AI is asked with a document that is there already. */
export const improvementPrompt = (wish: string, content: string): string =>
  [wish.trim() && `User request: ${wish.trim()}`, improving, `Existing content:\n${content}`]
    .filter(Boolean)
    .join('\n\n')
