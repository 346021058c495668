import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBlocker } from 'react-router'
import { ConfirmDialog } from './ConfirmDialog'
import { useUnloadQuestion } from './useUnloadQuestion'

type Props = {
  isChanged: boolean
  isSaving?: boolean
  /** What in the address names the part of the page that holds the work, such as its tab; with spaces between several. */
  part?: string
  /** They are given up. */
  onLeave?: () => void
}

/** Asks before somebody leaves a page, or its window, whose changes are not saved. */
export function LeaveQuestion({ isChanged, isSaving = false, part, onLeave }: Props) {
  const { t } = useTranslation('common')
  const partOf = ({ search }: { search: string }) =>
    part
      ?.split(' ')
      .map((name) => new URLSearchParams(search).get(name))
      .join()
  const leaving = useBlocker(
    ({ currentLocation: now, nextLocation: next }) =>
      isChanged && !isSaving && (now.pathname !== next.pathname || partOf(now) !== partOf(next)),
  )
  useUnloadQuestion(isChanged)
  return (
    <ConfirmDialog
      isOpen={leaving.state === 'blocked'}
      title={t('leaveTitle', 'Leave without saving?')}
      text={t('leaveText', 'Your changes on this page will be lost.')}
      action={t('leave', 'Leave')}
      onConfirm={() => {
        onLeave?.()
        leaving.proceed?.()
      }}
      onClose={() => leaving.reset?.()}
    />
  )
}
