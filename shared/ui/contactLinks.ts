import { dialledPart } from '~/packages/core/contactCards/phoneNumbers'

/** Whatever stands in the address of a stranger, the link adds no other receivers and no text. */
export const mailLink = (email: string): string => `mailto:${email.trim().replace(/[%?&#,;]/g, encodeURIComponent)}`

/** Programs that call want digits only. */
export const callLink = (phone: string): string => `tel:${dialledPart(phone).replace(/[^\d+*#]/g, '')}`
