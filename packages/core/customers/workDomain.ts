import { emailDomain } from './normalizeDomain'

/** Anybody may have an address there: it tells nothing of a company. */
const mailProviders = new Set(
  'gmail.com googlemail.com outlook.com hotmail.com live.com msn.com yahoo.com icloud.com me.com aol.com gmx.com gmx.de gmx.net web.de proton.me protonmail.com online.no hotmail.no live.no yahoo.no mail.com zoho.com yandex.com fastmail.com'.split(
    ' ',
  ),
)

export const isFreeMail = (domain: string): boolean => mailProviders.has(domain.toLowerCase())

/** The domain of the company at which somebody works, by their address. */
export function workDomain(email: string | null): string | undefined {
  const domain = email ? emailDomain(email) : undefined
  return domain && !isFreeMail(domain) ? domain : undefined
}
