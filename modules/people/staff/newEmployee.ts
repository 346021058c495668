import type { ContractTemplate } from '~/modules/people/services/hrRules'
import { countryCode } from '~/packages/core/countries'
import { currenciesWith } from '~/shared/ui/currencies'
import type { Option } from '~/shared/ui/options'
import { readNumber } from '~/packages/core/readNumber'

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
  /** Who was hired for a job, and now gets a record. */
  candidate_id: null as string | null,
})
export type EmployeeForm = ReturnType<typeof emptyEmployee>

const frequencies: [RegExp, string][] = [
  [/hour|time/i, 'hourly'],
  [/week|uke/i, 'weekly'],
  [/month|måned/i, 'monthly'],
]

/** For how long an amount is paid, in the words of a list or a document. */
export const frequencyIn = (words: string): string => frequencies.find(([rule]) => rule.test(words))?.[1] ?? 'annual'

const types: [RegExp, string][] = [
  [/part|deltid|teilzeit/i, 'part_time'],
  [/intern\b|internship|apprentice|trainee|lærling|praktik/i, 'intern'],
  [/contractor|freelance|self-employed|konsulent/i, 'contractor'],
  [/temporary|fixed.term|midlertidig|vikar|befristet/i, 'temporary'],
  [/full|permanent|heltid|fast|vollzeit|unbefristet/i, 'full_time'],
]

/** What a document says of a new colleague, by the names of the form. An amount that brings its currency keeps it. */
export function fromDocument({ salary_amount = '', ...read }: Record<string, string>): Partial<EmployeeForm> {
  const { salary_currency = '', salary_frequency, country, employment_type, ...texts } = read
  const amount = readNumber(salary_amount.replace(/[^\d.,' ]/g, '').trim(), 'en') ?? 0
  const codes = `${salary_currency} ${salary_amount}`.toUpperCase().match(/[A-Z]{3}/g) ?? []
  const currency = codes.find((code) => currenciesWith().includes(code))
  const type = employment_type && types.find(([rule]) => rule.test(employment_type))?.[1]
  const code = country && countryCode(country)
  return {
    ...texts,
    ...(amount > 0 && { salary_amount: amount }),
    ...(amount > 0 && currency && { salary_currency: currency }),
    ...(salary_frequency && { salary_frequency: frequencyIn(salary_frequency) }),
    ...(salary_frequency && frequencyIn(salary_frequency) === 'hourly' && { time: true }),
    ...(type && { employment_type: type }),
    ...(code && { country: code }),
  }
}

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
