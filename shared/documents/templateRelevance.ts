export type CatalogueTemplate = {
  name?: string | null
  description?: string | null
  category?: string | null
  industry_tags?: readonly string[] | null
}

/** What is being made. */
export type RelevanceKind = 'signature' | 'contract' | 'quote'

const rules: Partial<Record<RelevanceKind, { others: RegExp; own: RegExp }>> = {
  contract: { others: /quote|estimate|proposal pricing/, own: /contract|agreement|nda|sow|msa|terms/ },
  quote: { others: /nda|msa|terms of service|privacy policy/, own: /quote|estimate|proposal|sow|pricing/ },
}

/** How well a template fits what is being made: 2 is made for it, 1 may do, 0 is something else. */
export function templateRelevance(kind: RelevanceKind | undefined, template: CatalogueTemplate): 0 | 1 | 2 {
  const rule = kind && rules[kind]
  if (!rule) return 1
  const { name, description, category, industry_tags } = template
  const words = [name, description, category, ...(industry_tags ?? [])]
    .map((one) => one ?? '')
    .join(' ')
    .toLowerCase()
  if (rule.others.test(words)) return 0
  return rule.own.test(words) ? 2 : 1
}

/** What fits best comes first; what does not fit stands apart. The order stays as it was otherwise. */
export function byRelevance<Template>(
  kind: RelevanceKind | undefined,
  templates: Template[],
  describe: (template: Template) => CatalogueTemplate,
): { fitting: Template[]; others: Template[] } {
  const rated = templates.map((template) => ({ template, fit: templateRelevance(kind, describe(template)) }))
  const of = (wanted: number) => rated.filter(({ fit }) => fit === wanted).map(({ template }) => template)
  return { fitting: [...of(2), ...of(1)], others: of(0) }
}
