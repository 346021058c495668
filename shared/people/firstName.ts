import type { User } from '@supabase/supabase-js'
import { firstNameIn } from '~/packages/core/people/spokenName'
import type { OmnarSession } from '~/packages/db/omnarSession'

const firstWord = (text: unknown): string => (typeof text === 'string' ? firstNameIn(text) : '')
const isAddress = (text: string) => text.includes('@')

/** What Home calls the person, or an empty text. People who gave no name have their address in its place. */
export function resolveFirstName(
  session: Pick<OmnarSession, 'display_name'> | null,
  user: Pick<User, 'email' | 'user_metadata'> | null,
): string {
  const { first_name, full_name, name } = user?.user_metadata ?? {}
  const displayName = session?.display_name?.trim() ?? ''
  const firstName = typeof first_name === 'string' ? first_name.trim() : ''
  const ownWord = firstWord(full_name || name)
  const mailbox = user?.email?.split('@')[0]?.split('.')[0]?.toLowerCase() ?? ''
  const found =
    (displayName && !isAddress(displayName) && firstWord(displayName)) ||
    (firstName && !isAddress(firstName) && firstName) ||
    (ownWord && !isAddress(ownWord) && ownWord) ||
    mailbox
  return found.charAt(0).toLocaleUpperCase() + found.slice(1)
}
