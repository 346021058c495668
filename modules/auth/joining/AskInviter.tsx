/*
 * Offers a link that opens a new mail to the inviter, with a subject that names the workspace.
 */
import { Mail } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { buttonVariants } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import type { Invitation } from './invitationData'

/** Begins a mail to the person who can invite again. */
export function AskInviter({ inviter, workspace }: { inviter: Invitation['inviter']; workspace: string }) {
  const { t } = useTranslation('invite')
  // Without an address there is nobody to write to, so callers can render this without checking
  // first.
  if (!inviter?.email) return null
  // Encoded because a raw "&" would end the subject early: "A & B" goes into the link as
  // "A%20%26%20B".
  const subject = encodeURIComponent(t('askSubject', 'An invitation to {{workspace}}', { workspace }))
  return (
    <a
      href={`mailto:${inviter.email}?subject=${subject}`}
      className={classes(
        'flex h-10 items-center justify-center gap-2 rounded-md px-4 text-base font-medium transition-colors duration-fast',
        buttonVariants.primary,
      )}
    >
      <Mail size={16} aria-hidden />
      {t('writeTo', 'Write to {{email}}', { email: inviter.email })}
    </a>
  )
}
