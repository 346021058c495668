import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ClosedLink, LinkEnded, LinkPassword } from '~/shared/sharing/ClosedLink'
import { openWithPassword, useLinkOpening } from '~/shared/sharing/useLinkOpening'
import { ErrorState } from '~/shared/ui/ErrorState'
import { SharedRecordingPage } from './SharedRecordingPage'

type Answer = { success: boolean; requires_password?: boolean; code?: string; grant?: string | null }

const openSharedRecording = (link: string, typed?: string) =>
  openWithPassword(link, typed, (p_password) =>
    callAsVisitor<Answer>('/rest/v1/rpc/open_shared_recording', { p_address: link, p_password }),
  )

/** A recording as people outside see it, once they know its password, or why it does not open. */
export function SharedRecording({ token }: { token: string }) {
  const { t } = useTranslation('notes')
  const { answer, hasFailed, isOpening, enterPassword, openAgain } = useLinkOpening(
    ['recording-link', token],
    (typed) => openSharedRecording(token, typed),
  )
  if (!answer)
    return (
      <ClosedLink>
        {hasFailed && <ErrorState title={t('shared.failed', 'Failed to load shared recording')} onRetry={openAgain} />}
      </ClosedLink>
    )
  if (answer.requires_password)
    return (
      <LinkPassword
        problem={answer.code}
        problems={{ wrong_password: t('shared.wrongPassword', 'Incorrect password') }}
        isChecking={isOpening}
        onSubmit={enterPassword}
      />
    )
  if (answer.success) return <SharedRecordingPage access={{ link: token, grant: answer.grant }} onRefused={openAgain} />
  const ends: Record<string, string> = {
    expired: t('shared.expired', 'This share link has expired'),
    used_up: t('shared.usedUp', 'This share link has reached its view limit'),
  }
  return <LinkEnded title={ends[answer.code ?? ''] ?? t('shared.notFound', 'Share link not found')} />
}
