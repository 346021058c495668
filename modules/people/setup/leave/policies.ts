import type { LeaveType } from '~/modules/people/services/leaveTypes'
import type { Database } from '~/packages/db/database.types'
import type { Award } from './useRegulations'

export type LeavePolicy = Database['public']['Tables']['leave_policies']['Row']
export type PolicyForm = Omit<LeavePolicy, 'id' | 'workspace_id' | 'created_at' | 'updated_at' | 'created_by'>

export const policyFormOf = (policy?: LeavePolicy): PolicyForm => ({
  name: policy?.name ?? '',
  leave_type: policy?.leave_type ?? 'annual',
  default_days: policy?.default_days ?? null,
  accrual_type: policy?.accrual_type ?? 'annual',
  carry_over_max: policy?.carry_over_max ?? null,
  carry_over_expiry_months: policy?.carry_over_expiry_months ?? null,
  prorate_first_year: policy?.prorate_first_year ?? true,
  is_paid: policy?.is_paid ?? true,
  requires_approval: policy?.requires_approval ?? true,
  requires_medical_cert: policy?.requires_medical_cert ?? false,
  medical_cert_after_days: policy?.medical_cert_after_days ?? null,
  advance_notice_days: policy?.advance_notice_days ?? null,
  bonus_days_per_five_years: policy?.bonus_days_per_five_years ?? 0,
})

/** Laws count leave of parents in weeks, of which balances count the working days. */
const workingDays = (weeks: number) => weeks * 5

/** The days that a law grants, by kind of leave. */
export const daysOfAward = (award: Award): Partial<Record<LeaveType, number>> => ({
  annual: award.annual_leave_days,
  sick: award.sick_leave_days,
  hospitalisation: award.hospitalisation_leave_days,
  maternity: workingDays(award.maternity_leave_weeks),
  paternity: workingDays(award.paternity_leave_weeks),
  compassionate: award.compassionate_leave_days,
})
