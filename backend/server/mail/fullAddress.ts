import type { MailAddress } from './arrivingMail'

/** A name as it may stand before an address, also one with signs that mean something there. */
export const fullAddress = (name: string | null | undefined, email: string) =>
  name ? `"${name.replace(/["\\\r\n]/g, '')}" <${email}>` : email

export const listOf = (addresses: MailAddress[]) =>
  addresses.map(({ name, email }) => fullAddress(name, email)).join(', ')
