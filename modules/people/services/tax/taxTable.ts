import * as v from 'valibot'
import type { Json } from '~/packages/db/database.types'

export type Bracket = { min: number; rate: number }
export type Contribution = { name: string; rate: number }

const brackets = v.array(v.looseObject({ min: v.number(), rate: v.number() }))
const contributions = v.array(v.looseObject({ name: v.string(), rate: v.number() }))
const bracketsOf = (stored: Json): Bracket[] =>
  v.is(brackets, stored) ? stored.map(({ min, rate }) => ({ min, rate })) : []
const contributionsOf = (stored: Json): Contribution[] =>
  v.is(contributions, stored) ? stored.map(({ name, rate }) => ({ name, rate })) : []

/** Each part of a scale ends where the next one begins. */
const writtenBrackets = (typed: Bracket[]) => {
  const sorted = typed.toSorted((a, b) => a.min - b.min)
  return sorted.map((one, index) => ({ ...one, max: sorted[index + 1]?.min ?? null }))
}

export type StoredTaxTable = {
  name: string | null
  country_code: string
  region_code: string | null
  category: string | null
  tax_year: number
  standard_deduction: number | null
  personal_exemption: number | null
  brackets: Json
  employee_contributions: Json
  employer_contributions: Json
}

export type TypedTaxTable = {
  name: string
  country_code: string
  region_code: string
  category: string
  tax_year: number | null
  standard_deduction: number | null
  personal_exemption: number | null
  brackets: Bracket[]
  employee: Contribution[]
  employer: Contribution[]
}

/** What a form says of a table, or of a new one. */
export const typedTaxTable = (table: StoredTaxTable | undefined, country: string, year: number): TypedTaxTable => ({
  name: table?.name ?? '',
  country_code: table?.country_code ?? country,
  region_code: table?.region_code ?? '',
  category: table?.category ?? 'resident',
  tax_year: table?.tax_year ?? year,
  standard_deduction: table?.standard_deduction ?? null,
  personal_exemption: table?.personal_exemption ?? null,
  brackets: table ? bracketsOf(table.brackets) : [{ min: 0, rate: 0 }],
  employee: contributionsOf(table?.employee_contributions ?? null),
  employer: contributionsOf(table?.employer_contributions ?? null),
})

/** The same as it is stored. */
export const writtenTaxTable = ({ employee, employer, tax_year, ...typed }: TypedTaxTable, year: number) => ({
  ...typed,
  name: typed.name.trim(),
  region_code: typed.region_code.trim() || null,
  category: typed.category.trim() || 'resident',
  tax_year: tax_year ?? year,
  brackets: writtenBrackets(typed.brackets),
  employee_contributions: employee.filter(({ name }) => name.trim()),
  employer_contributions: employer.filter(({ name }) => name.trim()),
})
