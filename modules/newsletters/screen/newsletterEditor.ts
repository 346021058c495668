import { createContext, useContext } from 'react'
import type { MailFacts } from '~/modules/newsletters/content/newsletter'
import type { OpenPages } from '~/shared/builder/pages/openPages'

/** The mail that is open, for what only newsletters have. */
export const NewsletterContext = createContext<OpenPages<MailFacts> | undefined>(undefined)

export function useNewsletter(): OpenPages<MailFacts> {
  const newsletter = useContext(NewsletterContext)
  if (!newsletter) throw new Error('No newsletter is open here')
  return newsletter
}
