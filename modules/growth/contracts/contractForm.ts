/*
 * Turns a contract into the values of a form and back into columns to store. formOf fills gaps
 * with defaults, so the inputs have something to show. changedColumns goes the other way and
 * compares with the same stored contract, which keeps untouched columns out of a write.
 */
import { writtenValues } from '~/shared/records/useForm'
import type { Contract, PaymentStatus } from './contracts'

export type ContractForm = {
  contract_name: string
  contract_start: string
  contract_end: string
  term_months: number | null
  auto_renew: boolean
  renewal_probability: number | null
  annual_value: number | null
  currency: string
  payment_terms: string
  invoicing_entity: string
  payment_status: PaymentStatus
  notes: string
  contract_document_url: string | null
}

/** A form as a stored contract fills it, or an empty one. */
export function formOf(contract: Contract | undefined, currency: string): ContractForm {
  return {
    contract_name: contract?.contract_name ?? '',
    contract_start: contract?.contract_start ?? '',
    contract_end: contract?.contract_end ?? '',
    term_months: contract?.term_months ?? 12,
    auto_renew: contract?.auto_renew ?? false,
    renewal_probability: contract?.renewal_probability ?? null,
    annual_value: contract?.annual_value ?? null,
    currency: contract?.currency ?? currency,
    payment_terms: contract?.payment_terms ?? '',
    invoicing_entity: contract?.invoicing_entity ?? '',
    payment_status: (contract?.payment_status as PaymentStatus | undefined) ?? 'not_invoiced',
    notes: contract?.notes ?? '',
    contract_document_url: contract?.contract_document_url ?? null,
  }
}

/** The columns as they are stored, of a contract that is here already only those that differ. */
export function changedColumns(form: ContractForm, contract: Contract | undefined): Partial<Contract> {
  // The later keys win over what writtenValues gives: the name loses its outer spaces, and a
  // cleared term is stored as 0.
  const columns = {
    ...writtenValues(form),
    contract_name: form.contract_name.trim(),
    term_months: form.term_months ?? 0,
  }
  // A new contract has nothing to compare with, so the whole set goes out.
  if (!contract) return columns
  // The comparison is by identity: a stored term of 12 left at 12 drops out, 12 changed to 24
  // stays. Without any change the result is an empty object.
  return Object.fromEntries(
    Object.entries(columns).filter(([name, value]) => value !== contract[name as keyof ContractForm]),
  )
}
