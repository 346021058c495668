/** What a website or a document says of the company. */
export type BrandFacts = Partial<
  Record<
    | 'companyName'
    | 'description'
    | 'website'
    | 'email'
    | 'phone'
    | 'address'
    | 'industry'
    | 'primaryColor'
    | 'secondaryColor',
    string
  >
>

/** The fields of a wizard that begin with such facts. */
export const fieldsOfFacts = {
  companyName: 'workspaceName',
  email: 'businessEmail',
  phone: 'businessPhone',
  address: 'businessAddress',
  website: 'websiteUrl',
  industry: 'industry',
} as const

/** The found facts for fields that are still blank; nothing that somebody typed is among them. */
export function factsForBlanks<Field extends string>(
  data: Record<Field, string>,
  facts: BrandFacts,
  fields: Partial<Record<keyof BrandFacts, Field>>,
): Partial<Record<Field, string>> {
  const found: Partial<Record<Field, string>> = {}
  for (const [fact, field] of Object.entries(fields) as [keyof BrandFacts, Field][]) {
    const value = facts[fact]
    if (value && !data[field].trim()) found[field] = value
  }
  return found
}
