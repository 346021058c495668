import { isCompanyName } from '~/packages/core/people/companyName'
import { firstNameIn, spokenName } from '~/packages/core/people/spokenName'

type Names = {
  /** Whom the mail goes to. */
  name?: string
  /** Who writes it. */
  ownName?: string
}

/**
 * "Ingrid" for Ingrid Solberg; empty for an address, a company, or whoever is called like the company for which they stand. What they
 * write from tells their company from their name.
 */
export function givenName(name: string | null | undefined, address?: string | null, company?: string | null): string {
  const whole = spokenName(name ?? '', address)
  const isCompany = isCompanyName(whole) || whole.toLowerCase() === company?.trim().toLowerCase()
  const first = isCompany ? '' : firstNameIn(whole)
  return first.includes('@') ? '' : first
}

/** A text in which nothing waits to be filled in: "Hi {{name}}," becomes "Hi Ingrid,", and "Hi," where nobody knows the name. */
export const fillNames = (text: string, { name = '', ownName = '' }: Names): string =>
  text
    .replace(/( ?)\{\{([^{}]*)\}\}/g, (_, before: string, key: string) => {
      const value = /^(first_?)?name$/i.test(key.trim()) ? name : ''
      return value && `${before}${value}`
    })
    .replace(/( ?)\[(?:your|my) (?:full )?name\]/gi, (_, before: string) => ownName && `${before}${ownName}`)
