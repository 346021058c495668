export type DnsRecord = { type: 'TXT' | 'CNAME' | 'MX'; name: string; value: string; purpose: string }

/** The host whose servers send and receive for the domains, by the setting `MAIL_HOST` or the address of this copy. */
export function mailHost(address: string): string {
  const { hostname } = new URL(address)
  // A number or the name of this machine means nothing in the DNS.
  return process.env.MAIL_HOST || (/[a-z]\.[a-z]/.test(hostname) ? hostname : 'mail.zorvex.example')
}

/** Brings the mail of a domain here. Whoever reads it elsewhere leaves it out, and sends from here all the same. */
export const incomingMail = 'Incoming mail'

/** What the owner of a domain publishes, so that others believe the mail that we send in its name, and answers arrive. */
export const recordsOf = (domain: string, host: string, selector: string, publicKey: string): DnsRecord[] => [
  { type: 'TXT', name: domain, value: `v=spf1 include:spf.${host} ~all`, purpose: 'SPF' },
  { type: 'TXT', name: `${selector}._domainkey.${domain}`, value: `v=DKIM1; k=rsa; p=${publicKey}`, purpose: 'DKIM' },
  { type: 'TXT', name: `_dmarc.${domain}`, value: 'v=DMARC1; p=none', purpose: 'DMARC' },
  { type: 'CNAME', name: `rp.${domain}`, value: `return.${host}`, purpose: 'Return-Path' },
  { type: 'MX', name: domain, value: host, purpose: incomingMail },
]

const spaceless = (text: string) => text.replaceAll(/\s/g, '')
const hostOf = (name: string) => name.replace(/\.$/, '').toLowerCase()

/**
 * Whether what the DNS answers does what a record is for. Owners may say more in their own: other senders in SPF, a stricter
 * rule in DMARC.
 */
export function isPublished({ purpose, value }: DnsRecord, found: string[]): boolean {
  const starting = (start: string) => found.filter((text) => spaceless(text).toLowerCase().startsWith(start))
  if (purpose === 'DMARC') return starting('v=dmarc1').length === 1
  if (purpose === 'Return-Path' || purpose === incomingMail) return found.some((name) => hostOf(name) === hostOf(value))
  if (purpose === 'DKIM') return found.some((text) => spaceless(text).includes(value.slice(value.indexOf('p='))))
  // Two of them count as none.
  const [policy, ...others] = starting('v=spf1')
  const include = value.split(' ').find((word) => word.startsWith('include:')) ?? value
  return others.length === 0 && policy !== undefined && policy.toLowerCase().split(/\s+/).includes(include)
}
