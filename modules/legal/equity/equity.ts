import {
  BadgeCheck,
  Ban,
  Check,
  CircleCheck,
  CirclePause,
  CircleSlash,
  Clock,
  HandCoins,
  Landmark,
  LogOut,
  PieChart,
  TimerOff,
} from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import type { RecordList } from '~/shared/records/recordList'
import type { States } from '~/shared/records/states'

export const equityHref = '/ops/equity'
export const importHref = `${equityHref}/import`
export const papersHref = `${equityHref}/documents`
export const complianceHref = `${equityHref}/compliance`

type GrantState =
  | 'active'
  | 'partially_vested'
  | 'fully_vested'
  | 'paused'
  | 'exercised'
  | 'cancelled'
  | 'terminated'
  | 'forfeited'

export const grantStates: States<GrantState> = {
  active: { label: text('equity:state.active', 'Active'), icon: CircleCheck, tone: 'green' },
  partially_vested: { label: text('equity:state.partly', 'Partly vested'), icon: PieChart, tone: 'green' },
  fully_vested: { label: text('equity:state.vested', 'Fully vested'), icon: Landmark, tone: 'blue' },
  paused: { label: text('equity:state.paused', 'Paused'), icon: CirclePause, tone: 'amber' },
  exercised: { label: text('equity:state.exercised', 'Exercised'), icon: HandCoins, tone: 'blue' },
  cancelled: { label: text('equity:state.cancelled', 'Cancelled'), icon: Ban, tone: 'neutral' },
  terminated: { label: text('equity:state.terminated', 'Ended'), icon: LogOut, tone: 'neutral' },
  forfeited: { label: text('equity:state.forfeited', 'Forfeited'), icon: TimerOff, tone: 'neutral' },
}

export const grantState = (status: string): GrantState | undefined =>
  Object.hasOwn(grantStates, status) ? (status as GrantState) : undefined

/** Grants from elsewhere may say that a part of them has vested. */
export const isVesting = (status: string): boolean => status === 'active' || status === 'partially_vested'

export const canEnd = (status: string): boolean => isVesting(status) || status === 'paused' || status === 'fully_vested'

type Held = Record<'shares_granted' | 'shares_vested' | 'shares_exercised' | 'shares_forfeited', number>

/** Whole options that their holder could turn into shares now. */
export const exercisable = ({ shares_granted, shares_vested, shares_exercised, shares_forfeited }: Held): number =>
  Math.max(Math.floor(Math.min(shares_vested, shares_granted - shares_forfeited)) - shares_exercised, 0)

/** The terms of a grant, which also stand in its agreement. */
export type GrantConditions = {
  acceleration_trigger?: string
  acceleration_percent?: number
  leaver_good?: string
  leaver_bad?: string
  post_termination_exercise_months?: number
  early_exercise_allowed?: boolean
  election_83b_eligible?: boolean
  election_83b_filed_at?: string | null
}

/** The terms by which a grant ends, as they are stored or as they are without any. */
export function termsOf(conditions: Json) {
  const { leaver_good, leaver_bad, acceleration_trigger, post_termination_exercise_months } = jsonObject(conditions)
  const word = (term: Json | undefined, usual: string) => (typeof term === 'string' ? term : usual)
  return {
    leaver_good: word(leaver_good, 'forfeit'),
    leaver_bad: word(leaver_bad, 'forfeit'),
    acceleration_trigger: word(acceleration_trigger, 'none'),
    post_termination_exercise_months:
      typeof post_termination_exercise_months === 'number' ? post_termination_exercise_months : 3,
  }
}

/** Where bad leavers usually lose what has vested, too. */
const strictCountries = /united kingdom|ireland|\b(uk|gb|ie)\b/i
export const american = /united states|delaware|usa|\bus\b/i

type Seat = { jurisdiction: string | null; country: string | null; currency: string | null }

/** By what a company says of its law, else by its address or its currency. */
export const isAmerican = ({ jurisdiction, country, currency }: Seat): boolean =>
  american.test(jurisdiction || country || (currency === 'USD' ? 'US' : ''))

/** What is usual where the company sits. */
export const defaultConditions = (jurisdiction: string | null | undefined): GrantConditions => ({
  acceleration_trigger: 'none',
  acceleration_percent: 100,
  leaver_good: 'forfeit',
  leaver_bad: strictCountries.test(jurisdiction ?? '') ? 'forfeit_with_vested' : 'forfeit',
  post_termination_exercise_months: 3,
  early_exercise_allowed: false,
  election_83b_eligible: american.test(jurisdiction ?? 'US'),
  election_83b_filed_at: null,
})

export const leaverTerms: Record<string, Text> = {
  forfeit: text('equity:leaver.forfeit', 'Keeps what has vested'),
  vest_at_once: text('equity:leaver.vestAtOnce', 'Gets all of it at once'),
  forfeit_with_vested: text('equity:leaver.forfeitAll', 'Loses all that is not exercised'),
}

const { forfeit_with_vested: _strict, ...goodLeaverTerms } = leaverTerms
const { vest_at_once: _generous, ...badLeaverTerms } = leaverTerms
export { badLeaverTerms, goodLeaverTerms }

export const accelerations: Record<string, Text> = {
  none: text('equity:acceleration.none', 'Nothing changes'),
  single: text('equity:acceleration.single', 'It vests at once'),
  double: text('equity:acceleration.double', 'It vests for whoever is let go'),
}

export const grantTypes: Record<string, Text> = {
  option: text('equity:grantType.option', 'Options'),
  rsu: text('equity:grantType.rsu', 'Restricted stock units'),
  warrant: text('equity:grantType.warrant', 'Warrants'),
}

export const classTypes: Record<string, Text> = {
  common: text('equity:classType.common', 'Common'),
  preferred: text('equity:classType.preferred', 'Preferred'),
  founder: text('equity:classType.founder', 'Founder'),
  esop_pool: text('equity:classType.pool', 'Option pool'),
}

export const certificateStates = {
  pending_payment: {
    label: text('equity:certificates.awaitingPayment', 'Awaiting Payment'),
    icon: Clock,
    tone: 'amber',
  },
  pending_issuance: {
    label: text('equity:certificate.ready', 'Paid — Ready to Issue'),
    icon: BadgeCheck,
    tone: 'blue',
  },
  issued: { label: text('equity:certificate.issued', 'Issued'), icon: Check, tone: 'green' },
  revoked: { label: text('equity:certificate.revoked', 'Revoked'), icon: Ban, tone: 'red' },
  cancelled: { label: text('equity:state.cancelled', 'Cancelled'), icon: CircleSlash, tone: 'neutral' },
} satisfies States<string>
export type CertificateState = keyof typeof certificateStates

/** Those that a holder sees among their own. */
export const validCertificates: CertificateState[] = ['issued', 'pending_payment', 'pending_issuance']

export const antiDilutions: Record<string, Text> = {
  none: text('equity:dilution.none', 'None'),
  broad_based: text('equity:dilution.broad', 'Weighted average'),
  full_ratchet: text('equity:dilution.ratchet', 'Full ratchet'),
}

export const holderTypes: Record<string, Text> = {
  founder: text('legal:type.founder', 'Founder'),
  employee: text('legal:type.employee', 'Employee'),
  investor: text('legal:type.investor', 'Investor'),
  advisor: text('legal:type.advisor', 'Advisor'),
  company: text('legal:type.company', 'Company'),
  trust: text('legal:type.trust', 'Trust'),
}

/** A class that only sets shares aside: what is exercised from it are ordinary ones. */
export const isPool = ({ class_type }: { class_type: string }): boolean => class_type === 'esop_pool'

/** What people record by hand. */
export const recordedTypes = ['issuance', 'transfer', 'repurchase', 'cancellation'] as const
export type RecordedType = (typeof recordedTypes)[number]
export const recordedNames: Record<RecordedType, Text> = {
  issuance: text('equity:transaction.issuance', 'New shares'),
  transfer: text('equity:transaction.transfer', 'Transfer'),
  repurchase: text('equity:transaction.repurchase', 'Bought back'),
  cancellation: text('equity:transaction.cancellation', 'Cancelled'),
}
export const transactionTypes: Record<string, Text> = {
  ...recordedNames,
  exercise: text('equity:transaction.exercise', 'Exercise'),
  correction: text('equity:transaction.correction', 'Correction'),
}

const status = text('equity:status', 'Status')
const kind = text('equity:kind', 'Kind')
const choicesOf = (names: Record<string, Text>) => Object.entries(names).map(([value, label]) => ({ value, label }))

export const grantList: RecordList = {
  id: 'equity-grants',
  name: text('equity:tab.grants', 'Grants'),
  href: `${equityHref}/grants`,
  sort: '-grant_date',
  filters: [
    {
      id: 'status',
      kind: 'choice',
      label: status,
      choices: Object.entries(grantStates).map(([value, { label, tone }]) => ({ value, label, tone })),
    },
    { id: 'granted', kind: 'days', column: 'grant_date', label: text('equity:granted', 'Granted') },
  ],
}

export const holderList: RecordList = {
  id: 'equity-holders',
  name: text('equity:tab.holders', 'Holders'),
  href: `${equityHref}/holders`,
  sort: '-shares_owned',
  filters: [{ id: 'stakeholder_type', kind: 'choice', label: kind, choices: choicesOf(holderTypes) }],
}

export const classList: RecordList = {
  id: 'equity-classes',
  name: text('equity:tab.classes', 'Classes'),
  href: `${equityHref}/classes`,
  sort: 'seniority_order',
  filters: [],
}

export const ledgerList: RecordList = {
  id: 'equity-ledger',
  name: text('equity:tab.ledger', 'Ledger'),
  href: `${equityHref}/ledger`,
  sort: '-transaction_date',
  filters: [
    { id: 'transaction_type', kind: 'choice', label: kind, choices: choicesOf(transactionTypes) },
    { id: 'day', kind: 'days', column: 'transaction_date', label: text('equity:day', 'Day') },
  ],
}
