import { domainToASCII } from 'node:url'
import * as v from 'valibot'

/** Whether mail can go to an address: names have more signs than letters ("o'brien"), and domains have umlauts. */
export function isMailAddress(text: string): boolean {
  const [name = '', domain = '', ...more] = text.split('@')
  if (more.length > 0 || !/^[\w!#$&'*+/=?^`{|}~.-]{1,64}$/.test(name) || !/^[\p{L}\p{M}\p{N}.-]+$/u.test(domain))
    return false
  const labels = domainToASCII(domain).split('.')
  return (
    labels.length > 1 && labels.every((label) => /^[a-z\d-]{1,63}$/.test(label)) && !/^\d*$/.test(labels.at(-1) ?? '')
  )
}

/** An address as the DNS and our own domains write it: its domain may have arrived with umlauts. */
export function inAscii(address: string): string {
  const at = address.lastIndexOf('@') + 1
  return address.slice(0, at) + (domainToASCII(address.slice(at)) || address.slice(at))
}

/** For what is sent to the server, in place of `v.email`, which refuses such addresses. */
export const mailable = (problem = 'This is not an email address') => v.check(isMailAddress, problem)
