/*
 * Shows in one small line how the saving of a document stands on a phone. The session's
 * persistence state is observed and turned into a status; for saved and idle the short age from
 * `savedAgo` is shown, while other statuses take their words from `savedLabel`.
 */
import type { Translate } from '~/packages/core/translations'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { saveStatusOf, savedLabel } from '~/modules/documents/status/savedLabel'
import { useSeconds } from '~/modules/documents/status/useSeconds'
import { useObservable } from '~/shared/editor/observable'
import type { DocumentSession } from '~/shared/editor/saving/documentSession'

/** How long ago the last save was, in as few letters as there is room for. */
export function savedAgo(t: Translate, savedAt: number | undefined, now: number): string {
  if (!savedAt) return ''
  const seconds = Math.floor((now - savedAt) / 1000)
  const minutes = Math.floor(seconds / 60)
  // A save 3 seconds old reads "Saved", one of 42 seconds "42s ago", one of 3700 seconds "1h ago",
  // and from 1440 minutes on it is "Saved" again. A time slightly ahead of `now` gives negative
  // seconds and ends here too.
  if (seconds < 5 || minutes >= 24 * 60) return t('editor:mobileTopBar.saved', 'Saved')
  if (seconds < 60) return t('editor:mobileTopBar.secondsAgo', '{{count}}s ago', { count: seconds })
  if (minutes < 60) return t('editor:mobileTopBar.minutesAgo', '{{count}}m ago', { count: minutes })
  return t('editor:mobileTopBar.hoursAgo', '{{count}}h ago', { count: Math.floor(minutes / 60) })
}

type Props = { session: Pick<DocumentSession<never>, 'persistence'>; storedAt?: number }

export function MobileSavedText({ session, storedAt }: Props) {
  const { t } = useTranslation('editor')
  const state = useObservable(session.persistence.state)
  const now = useSeconds()
  const status = saveStatusOf(state)
  // A save made in this session wins over the time that came with the document.
  const savedAt = state.lastSavedAt ?? storedAt
  return (
    <output className="block truncate text-2xs text-muted-foreground">
      {status === 'saved' || status === 'idle' ? savedAgo(t, savedAt, now) : savedLabel(t, status, savedAt, now)}
    </output>
  )
}
