import { useEffect } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBlocker } from 'react-router'
import { ConfirmDialog } from './ConfirmDialog'

/** Asks before somebody leaves a page, or its window, whose changes are not saved. */
export function LeaveQuestion({ isChanged, isSaving = false }: { isChanged: boolean; isSaving?: boolean }) {
  const { t } = useTranslation('common')
  const leaving = useBlocker(
    ({ currentLocation, nextLocation }) => isChanged && !isSaving && currentLocation.pathname !== nextLocation.pathname,
  )
  useEffect(() => {
    if (!isChanged) return
    const ask = (event: BeforeUnloadEvent) => event.preventDefault()
    window.addEventListener('beforeunload', ask)
    return () => window.removeEventListener('beforeunload', ask)
  }, [isChanged])
  return (
    <ConfirmDialog
      isOpen={leaving.state === 'blocked'}
      title={t('leaveTitle', 'Leave without saving?')}
      text={t('leaveText', 'Your changes on this page will be lost.')}
      action={t('leave', 'Leave')}
      onConfirm={() => leaving.proceed?.()}
      onClose={() => leaving.reset?.()}
    />
  )
}
