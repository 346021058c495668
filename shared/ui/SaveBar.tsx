import { useEffect } from 'react'
import { useTranslation } from 'react-i18next'
import { useBlocker } from 'react-router'
import { Button } from './Button'
import { ConfirmDialog } from './ConfirmDialog'

type Props = {
  /** Whether the form differs from what is saved. */
  isChanged: boolean
  onDiscard: () => void
  /** Without it the button sends the form around the bar. */
  onSave?: () => void
  loading?: boolean
}

/** Stands at the end of a form and stays in view while there are unsaved changes. Leaving the page then asks first. */
export function SaveBar({ isChanged, onDiscard, onSave, loading = false }: Props) {
  const { t } = useTranslation('common')
  const leaving = useBlocker(
    ({ currentLocation, nextLocation }) => isChanged && !loading && currentLocation.pathname !== nextLocation.pathname,
  )
  useEffect(() => {
    if (!isChanged) return
    const ask = (event: BeforeUnloadEvent) => event.preventDefault()
    window.addEventListener('beforeunload', ask)
    return () => window.removeEventListener('beforeunload', ask)
  }, [isChanged])

  if (!isChanged) return null
  return (
    <div
      data-save-bar
      className="sticky bottom-4 z-sticky mt-4 flex animate-pop items-center gap-2 rounded-lg bg-popover py-2 ps-4 pe-2 shadow-md"
    >
      <span role="status" className="min-w-0 flex-1 truncate text-sm font-medium">
        {t('unsavedChanges', 'Unsaved changes')}
      </span>
      <Button variant="ghost" disabled={loading} onClick={onDiscard}>
        {t('discard', 'Discard')}
      </Button>
      <Button variant="primary" type={onSave ? 'button' : 'submit'} loading={loading} onClick={onSave}>
        {t('saveChanges', 'Save changes')}
      </Button>
      <ConfirmDialog
        isOpen={leaving.state === 'blocked'}
        title={t('leaveTitle', 'Leave without saving?')}
        text={t('leaveText', 'Your changes on this page will be lost.')}
        action={t('leave', 'Leave')}
        onConfirm={() => leaving.proceed?.()}
        onClose={() => leaving.reset?.()}
      />
    </div>
  )
}
