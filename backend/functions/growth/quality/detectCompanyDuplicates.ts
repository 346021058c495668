import type { DuplicateGroup } from '~/packages/core/customers/dataQuality'
import { normalizeDomain } from '~/packages/core/customers/normalizeDomain'
import type { CompanyRow } from './customerRows'

type Named = Pick<CompanyRow, 'id' | 'name' | 'domain' | 'created_at'>

function groupBy(companies: Named[], keyOf: (company: Named) => string | undefined): [string, Named[]][] {
  const groups = new Map<string, Named[]>()
  for (const company of companies) {
    const key = keyOf(company)
    if (!key) continue
    const group = groups.get(key)
    if (group) group.push(company)
    else groups.set(key, [company])
  }
  return [...groups].filter(([, group]) => group.length > 1)
}

const itemOf = ({ id, name, domain, created_at }: Named) => ({
  id,
  name,
  ...(domain && { domain }),
  createdAt: new Date(created_at).toISOString(),
})

/** Companies that look alike, by their names before their domains. Each stands in one group at most. */
export function detectCompanyDuplicates(companies: Named[]): DuplicateGroup[] {
  const alike = groupBy(companies, ({ name }) => name.toLowerCase().replace(/[^\p{L}\p{M}\p{N}]/gu, ''))
  const grouped = new Set(alike.flatMap(([, group]) => group))
  const others = companies.filter((company) => !grouped.has(company))
  return [
    ...alike.map(([, group]): DuplicateGroup => {
      const names = [...new Set(group.map(({ name }) => name))]
      const reason = names.length === 1 ? `Exact name: ${names[0]}` : `Similar name: ${names.slice(0, 3).join(', ')}`
      return { id: `name-${group[0]!.id}`, type: 'company', matchReason: reason, items: group.map(itemOf) }
    }),
    ...groupBy(others, ({ domain }) => normalizeDomain(domain)).map(([domain, group]): DuplicateGroup => ({
      id: `domain-${domain}`,
      type: 'company',
      matchReason: `Same domain: ${domain}`,
      items: group.map(itemOf),
    })),
  ]
}
