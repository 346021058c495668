import { useTranslation } from '~/packages/core/languages/useTranslation'
import { rowHeight } from './MailListRow'

/** Rows that are still on their way. */
export function MailListSkeleton({ rows = 8 }: { rows?: number }) {
  const { t } = useTranslation('comms')
  return (
    <output aria-label={t('i18n.loadingEmails', 'Loading emails')} className="block animate-skeleton">
      {Array.from({ length: rows }, (_, index) => (
        <span key={index} className="flex gap-3 border-b px-4 py-3" style={{ height: rowHeight }}>
          <span className="size-8 shrink-0 rounded-full bg-muted" />
          <span className="grid flex-1 content-start gap-2.5 pt-1">
            <span className="h-2.5 w-1/3 rounded-full bg-muted" />
            <span className="h-2.5 w-2/3 rounded-full bg-muted" />
            <span className="h-2 w-5/6 rounded-full bg-muted" />
          </span>
        </span>
      ))}
    </output>
  )
}
