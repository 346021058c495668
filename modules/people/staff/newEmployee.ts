import type { ContractTemplate } from '~/modules/people/services/hrRules'
import type { Option } from '~/shared/ui/options'

/** A holder of shares who is to be added as well. */
export type Holder = {
  id: string
  name: string
  email: string | null
  entity_id: string | null
  stakeholder_type: string | null
}

export const emptyEmployee = (currency: string, country: string | null, entity: string | null, today: string) => ({
  legal_name: '',
  email: '',
  phone: '',
  job_title: '',
  department: null as string | null,
  leader: null as Option | null,
  entity_id: entity,
  employment_type: 'full_time',
  start_date: today as string | null,
  country,
  salary_amount: null as number | null,
  salary_currency: currency,
  salary_frequency: 'annual',
  payroll: true,
  time: false,
  shares: false,
  assets: false,
  template: 'none',
  sendsContract: true,
  endDate: null as string | null,
  noticePeriodDays: null as number | null,
  governingLaw: '',
  holders: [] as string[],
})
export type EmployeeForm = ReturnType<typeof emptyEmployee>

const frequencies: [RegExp, string][] = [
  [/hour|time/i, 'hourly'],
  [/week|uke/i, 'weekly'],
  [/month|måned/i, 'monthly'],
]

/** For how long an amount is paid, in the words of a list or a document. */
export const frequencyIn = (words: string): string => frequencies.find(([rule]) => rule.test(words))?.[1] ?? 'annual'

export type Readiness = { status: 'ready' | 'needs_attention' | 'missing_critical'; score: number; missing: Missing[] }
export type Missing = 'name' | 'email' | 'job' | 'manager' | 'start' | 'pay' | 'contract'

/** How much of a record is there that the first day asks for. */
export function readinessOf(form: EmployeeForm, templates: ContractTemplate[]): Readiness {
  const wanted: Record<Missing, boolean> = {
    name: Boolean(form.legal_name.trim()),
    email: Boolean(form.email.trim()),
    job: Boolean(form.job_title.trim()),
    manager: Boolean(form.leader),
    start: Boolean(form.start_date),
    pay: !form.payroll || Boolean(form.salary_amount),
    contract: form.template !== 'none' || templates.length === 0,
  }
  const names = Object.keys(wanted) as Missing[]
  const missing = names.filter((name) => !wanted[name])
  const status = !wanted.name || !wanted.email ? 'missing_critical' : missing.length > 0 ? 'needs_attention' : 'ready'
  return { status, score: Math.round(((names.length - missing.length) / names.length) * 100), missing }
}
