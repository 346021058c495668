/** From Gmail mail is only sent. */
export const isSendOnly = (provider: string): boolean => /gmail|google/i.test(provider)

/** The function that reads an account of this provider. */
export const syncFunction = (provider: string): 'microsoft-mail-sync' | 'gmail-sync' =>
  /microsoft|outlook|office/i.test(provider) ? 'microsoft-mail-sync' : 'gmail-sync'

/** What can be connected, with the name of its connection. */
export const mailProviders = [
  { service: 'microsoft-mail', name: 'Microsoft' },
  { service: 'google-mail', name: 'Google' },
] as const

export type MailProvider = (typeof mailProviders)[number]['service']
