import { Check, CloudOff, LoaderCircle } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePart } from '~/shared/editor/observable'
import type { PersistenceState } from '~/shared/editor/saving/persistence'
import { writeMoment } from '~/shared/ui/times'
import { Tooltip } from '~/shared/ui/Tooltip'

/** Whether all that was written is stored. */
export function SaveStatus({ persistence, onSave }: { persistence: PersistenceState; onSave: () => void }) {
  const { t, i18n } = useTranslation('kb')
  const { state } = persistence
  const isDirty = usePart(state, (now) => now.isDirty)
  const isFailed = usePart(state, ({ saveError }) => saveError !== undefined)
  const lastSavedAt = usePart(state, (now) => now.lastSavedAt)
  const shape = 'flex shrink-0 items-center gap-1.5 text-xs'
  const look = `${shape} text-muted-foreground`
  if (isDirty && isFailed) {
    return (
      <Tooltip
        text={t('wiki.notSavedHelp', 'Your text is kept in this browser, and saved as soon as that is possible')}
      >
        <button type="button" onClick={onSave} className={`${shape} touch-target relative text-amber-text`}>
          <CloudOff size={14} aria-hidden />
          <output>{t('wiki.notSaved', 'Not saved yet')}</output>
        </button>
      </Tooltip>
    )
  }
  if (isDirty) {
    return (
      <span className={look}>
        <LoaderCircle size={14} className="animate-spin" aria-hidden />
        <output className="max-md:sr-only">{t('i18n.saving', 'Saving...')}</output>
      </span>
    )
  }
  const status = (
    <span className={look}>
      <Check size={14} aria-hidden />
      <output className="max-md:sr-only">{t('i18n.saved', 'Saved')}</output>
    </span>
  )
  if (lastSavedAt === undefined) return status
  return (
    <Tooltip text={t('wiki.lastSaved', 'Last saved: {{time}}', { time: writeMoment(lastSavedAt, i18n.language) })}>
      {status}
    </Tooltip>
  )
}
