import { countryName } from '~/packages/core/countries'
import { addressLine } from '~/packages/core/people/addressLines'
import { jsonObject } from '~/packages/db/jsonObject'
import type { LegalEntity } from '~/shared/companies/companies'
import type { Option } from '~/shared/ui/options'
import { termsOf } from '~/modules/legal/equity/equity'
import { canElect } from '~/modules/legal/equity/mine/election83b'
import { equityToday } from '~/modules/legal/equity/shares'
import type { GrantData, PaperTerms } from './papers'
import type { GrantFacts } from './papersData'

/** In place of a template of one's own. */
export const usualText = 'usual'

type GrantParticulars = {
  grant: Option | null
  /** Of a grant that exists. */
  terms: Pick<PaperTerms, 'grantType' | 'vestingStart' | 'conditions'> | undefined
  /** Of the holder, whose language the agreement speaks. */
  email: string | null
  employeeName: string
  employeeAddress: string
  shares: number | null
  /** For a notice that some are bought. */
  exercisedShares: number | null
  exercisePrice: number | null
  vestingCliff: number | null
  vestingTotal: number | null
  grantDate: string | null
}

/** What is filled in before a paper is written. */
export type PaperForm = GrantParticulars & {
  documentType: string
  template: string
  jurisdiction: string
  customPrompt: string
}

/** What papers need to know of a grant, which may not be issued yet. */
export type PaperGrant = Pick<
  GrantFacts,
  | 'id'
  | 'holder'
  | 'grantee_name'
  | 'grantee_email'
  | 'grant_type'
  | 'grant_date'
  | 'vesting_start_date'
  | 'vesting_schedule'
  | 'conditions'
  | 'shares_granted'
  | 'shares_exercised'
  | 'exercise_price'
>

/** What a paper says of a grant. */
export function particularsOf(grant: PaperGrant): GrantParticulars {
  const schedule = jsonObject(grant.vesting_schedule)
  const months = (value: unknown) => (typeof value === 'number' ? value : null)
  return {
    grant: { value: grant.id, label: grant.grantee_name ?? '' },
    terms: {
      grantType: grant.grant_type,
      vestingStart: grant.vesting_start_date,
      conditions: {
        ...jsonObject(grant.conditions),
        ...termsOf(grant.conditions),
        ...(!canElect(grant) && { election_83b_eligible: false }),
      },
    },
    email: grant.grantee_email,
    employeeName: grant.grantee_name ?? '',
    employeeAddress: addressLine(grant.holder.address),
    shares: grant.shares_granted,
    exercisedShares: grant.shares_exercised || null,
    exercisePrice: grant.exercise_price,
    vestingCliff: months(schedule.cliff_months),
    vestingTotal: months(schedule.vesting_months) ?? months(schedule.total_months),
    grantDate: grant.grant_date,
  }
}

const noParticulars: GrantParticulars = {
  grant: null,
  terms: undefined,
  email: null,
  employeeName: '',
  employeeAddress: '',
  shares: null,
  exercisedShares: null,
  exercisePrice: null,
  vestingCliff: null,
  vestingTotal: null,
  grantDate: null,
}

export const paperOf = ({ jurisdiction, country }: LegalEntity, grant?: PaperGrant): PaperForm => ({
  ...noParticulars,
  grantDate: equityToday(),
  ...(grant && particularsOf(grant)),
  documentType: 'esop_grant_agreement',
  template: usualText,
  jurisdiction: jurisdiction || countryName(country ?? ''),
  customPrompt: '',
})

/** What a paper of this company says, from the fields of its form. */
export function paperDataOf(company: LegalEntity, values: PaperForm): { grantData: GrantData } & PaperTerms {
  const jurisdiction = values.jurisdiction.trim()
  return {
    ...values.terms,
    jurisdiction,
    currency: company.currency || 'EUR',
    isPriceOpen: values.exercisePrice === null,
    grantData: {
      employeeName: values.employeeName.trim(),
      employeeAddress: values.employeeAddress.trim(),
      shares: values.shares ?? 0,
      exercisedShares: values.exercisedShares ?? 0,
      exercisePrice: values.exercisePrice ?? 0,
      vestingCliff: values.vestingCliff ?? 0,
      vestingTotal: values.vestingTotal ?? 0,
      grantDate: values.grantDate ?? '',
      entityName: company.legal_name || company.entity_name,
      entityJurisdiction: company.jurisdiction || jurisdiction,
    },
  }
}
