import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { toneClasses } from '~/shared/ui/tones'
import { complianceStates, type ComplianceStatus } from './compliance'

type Props = { name: string; status: ComplianceStatus; count: number }

/** How all records of one check stand together. */
export function ComplianceSummaryCard({ name, status, count }: Props) {
  const { t } = useTranslation('equity')
  const { icon: Icon, label, tone } = complianceStates[status]
  return (
    <section aria-label={name} className={classes('flex gap-3 rounded-lg p-4 text-sm', toneClasses[tone].soft)}>
      <Icon size={20} aria-hidden className="shrink-0" />
      <div className="min-w-0">
        <p className="text-xs">{name}</p>
        <p className="font-semibold">
          {status === 'compliant' ? t('compliance.clear', 'All Clear') : t(label.key, label.english)}
        </p>
        <p className="text-xs">
          {t('compliance.tracked', {
            defaultValue_one: '{{count}} record tracked',
            defaultValue_other: '{{count}} records tracked',
            count,
          })}
        </p>
      </div>
    </section>
  )
}
