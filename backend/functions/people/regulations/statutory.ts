/** What the law of a country grants at least, as it stood in `year`. Weeks and months as laws count them. */
export type Award = {
  award_name: string
  year: number
  annual_leave_days: number
  sick_leave_days: number
  hospitalisation_leave_days: number
  maternity_leave_weeks: number
  paternity_leave_weeks: number
  compassionate_leave_days: number
  unpaid_leave_allowed: boolean
  accrual_method: 'annual' | 'monthly' | 'bi_weekly'
  carry_over_allowed: boolean
  max_carry_over_days: number | null
  probation_months: number
  notice_period_months: number
}

const common = {
  year: 2025,
  hospitalisation_leave_days: 0,
  compassionate_leave_days: 0,
  unpaid_leave_allowed: true,
  accrual_method: 'annual',
  carry_over_allowed: false,
  max_carry_over_days: null,
  probation_months: 6,
  notice_period_months: 1,
} as const

/** Days are working days of a week with five of them. Countries that are not here are not held. */
export const statutory: Record<string, Award> = {
  NO: {
    ...common,
    award_name: 'Holiday Act and Working Environment Act',
    annual_leave_days: 21,
    sick_leave_days: 12,
    maternity_leave_weeks: 18,
    paternity_leave_weeks: 15,
    carry_over_allowed: true,
    max_carry_over_days: 10,
  },
  SE: {
    ...common,
    award_name: 'Annual Leave Act',
    annual_leave_days: 25,
    sick_leave_days: 10,
    maternity_leave_weeks: 14,
    paternity_leave_weeks: 2,
    carry_over_allowed: true,
    max_carry_over_days: 5,
  },
  DK: {
    ...common,
    award_name: 'Holiday Act',
    annual_leave_days: 25,
    sick_leave_days: 22,
    maternity_leave_weeks: 14,
    paternity_leave_weeks: 2,
    accrual_method: 'monthly',
    carry_over_allowed: true,
    max_carry_over_days: 5,
    probation_months: 3,
  },
  DE: {
    ...common,
    award_name: 'Federal Leave Act',
    annual_leave_days: 20,
    sick_leave_days: 30,
    maternity_leave_weeks: 14,
    paternity_leave_weeks: 0,
    carry_over_allowed: true,
  },
  GB: {
    ...common,
    award_name: 'Working Time Regulations, public holidays included',
    annual_leave_days: 28,
    sick_leave_days: 140,
    maternity_leave_weeks: 52,
    paternity_leave_weeks: 2,
    notice_period_months: 0.25,
  },
  IE: {
    ...common,
    award_name: 'Organisation of Working Time Act',
    annual_leave_days: 20,
    sick_leave_days: 5,
    maternity_leave_weeks: 26,
    paternity_leave_weeks: 2,
    notice_period_months: 0.25,
  },
  AU: {
    ...common,
    award_name: 'National Employment Standards',
    annual_leave_days: 20,
    sick_leave_days: 10,
    maternity_leave_weeks: 52,
    paternity_leave_weeks: 52,
    compassionate_leave_days: 2,
    accrual_method: 'bi_weekly',
    carry_over_allowed: true,
    notice_period_months: 0.25,
  },
  NZ: {
    ...common,
    award_name: 'Holidays Act',
    annual_leave_days: 20,
    sick_leave_days: 10,
    maternity_leave_weeks: 26,
    paternity_leave_weeks: 2,
    compassionate_leave_days: 3,
    carry_over_allowed: true,
    probation_months: 3,
  },
  SG: {
    ...common,
    award_name: 'Employment Act',
    annual_leave_days: 7,
    sick_leave_days: 14,
    hospitalisation_leave_days: 46,
    maternity_leave_weeks: 16,
    paternity_leave_weeks: 4,
    accrual_method: 'monthly',
    carry_over_allowed: true,
    max_carry_over_days: 7,
    probation_months: 3,
  },
}
