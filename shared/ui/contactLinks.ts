export const mailLink = (email: string): string => `mailto:${email.trim()}`

/** Programs that call want digits only. */
export const callLink = (phone: string): string => `tel:${phone.replace(/[^\d+*#]/g, '')}`
