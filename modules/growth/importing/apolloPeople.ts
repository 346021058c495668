import { readyRows, type ImportKind } from '~/packages/core/customers/importRows'
import type { ReadyRows } from './importFile'
import type { ApolloPerson } from './importsData'

/** People as contacts, or the companies they work for, each once. */
export function readyPeople(kind: ImportKind, people: ApolloPerson[], firstPlace = 1): ReadyRows {
  const companies = people.map(({ company, company_domain, industry }) => ({
    name: company,
    domain: company_domain,
    industry,
  }))
  return readyRows(kind, kind === 'contacts' ? people : companies, firstPlace)
}
