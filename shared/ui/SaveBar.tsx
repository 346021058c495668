import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from './Button'
import { LeaveQuestion } from './LeaveQuestion'

type Props = {
  /** Whether the form differs from what is saved. */
  isChanged: boolean
  onDiscard: () => void
  /** Without it the button sends the form around the bar. */
  onSave?: () => unknown
  loading?: boolean
  /** What in the address names the part of the page that holds the form: its tab, unless the form outlives that. */
  part?: string
}

/** Stands at the end of a form and stays in view while there are unsaved changes. Leaving the page then asks first. */
export function SaveBar({ isChanged, onDiscard, onSave, loading = false, part = 'tab' }: Props) {
  const { t } = useTranslation('common')
  const question = <LeaveQuestion isChanged={isChanged} isSaving={loading} part={part} />
  if (!isChanged) return question
  return (
    <div
      data-save-bar
      className="sticky bottom-4 z-sticky mt-4 flex animate-pop items-center gap-2 rounded-lg bg-popover py-2 ps-4 pe-2 shadow-md"
    >
      <span role="status" className="line-clamp-2 min-w-0 flex-1 text-sm leading-tight font-medium">
        {t('unsavedChanges', 'Unsaved changes')}
      </span>
      <Button variant="ghost" disabled={loading} onClick={onDiscard}>
        {t('discard', 'Discard')}
      </Button>
      <Button variant="primary" type={onSave ? 'button' : 'submit'} loading={loading} onClick={onSave}>
        {t('saveChanges', 'Save changes')}
      </Button>
      {question}
    </div>
  )
}
