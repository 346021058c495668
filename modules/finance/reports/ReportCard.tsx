import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { classes } from '~/shared/ui/classes'
import { toneClasses } from '~/shared/ui/tones'
import { reportHref, type reports } from './reports'

/** A report that can be opened. The whole card leads to it. */
export function ReportCard({ report }: { report: (typeof reports)[number] }) {
  const { t } = useTranslation('reports')
  const { icon: Icon, tone, label, text, place } = report
  return (
    <Link
      to={reportHref(place)}
      className="group flex gap-3 rounded-lg border bg-card p-4 transition-colors duration-fast hover:bg-hover"
    >
      <span className={classes('flex size-9 shrink-0 items-center justify-center rounded-md', toneClasses[tone].soft)}>
        <Icon size={18} aria-hidden />
      </span>
      <span className="min-w-0">
        <span className="block text-sm font-semibold">{t(label.key, label.english)}</span>
        <span className="block text-sm text-muted-foreground">{t(text.key, text.english)}</span>
        <span className="mt-2 flex flex-wrap gap-x-3 text-xs text-subtle-foreground">
          <span className="font-medium text-primary-text group-hover:underline">{t('view', 'View Report')}</span>
          {t('generate', 'Generate to download')}
        </span>
      </span>
    </Link>
  )
}
