import { countryCode } from '~/packages/core/countries'

type Company = { country: string | null; jurisdiction: string | null } | null

/** Superannuation, files for the bank and declarations are for companies there alone. */
export const isAustralian = (company: Company): boolean =>
  countryCode(company?.country ?? company?.jurisdiction ?? '') === 'AU'
