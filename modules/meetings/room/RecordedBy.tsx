import { useCall } from '~/modules/meetings/services/call/callState'
import { useTranslation } from '~/packages/core/languages/useTranslation'

/** Everybody in the meeting and at its door reads that it is recorded, and by whom. */
export function RecordedBy({ name }: { name?: string | null }) {
  const { t } = useTranslation('meeting')
  const recorder = useCall((call) => call.recordedBy) ?? name
  return (
    <output className="contents">
      {recorder && (
        <span className="inline-flex min-h-6 min-w-0 items-center justify-self-start gap-1.5 rounded-full bg-red-soft py-0.5 ps-2 pe-2.5 text-xs font-medium text-red-text">
          <span aria-hidden className="size-1.5 shrink-0 rounded-full bg-red" />
          <span className="truncate">{t('recordedBy', 'Recorded by {{name}} for notes', { name: recorder })}</span>
        </span>
      )}
    </output>
  )
}
