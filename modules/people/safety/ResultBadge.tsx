import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'

type Props = { inspection: { status: string; score: number | null; passed: boolean | null } }

/** "78% · Not passed" */
export function ResultBadge({ inspection: { status, score, passed } }: Props) {
  const { t, i18n } = useTranslation('safety')
  if (status !== 'completed') return <StatusBadge status="in_progress" />
  const percent = score === null ? '' : (score / 100).toLocaleString(i18n.language, { style: 'percent' })
  const words =
    passed === null
      ? t('result.done', 'Done')
      : passed
        ? t('result.passed', 'Passed')
        : t('result.notPassed', 'Not passed')
  return (
    <StatusBadge
      status="completed"
      variant={passed === false ? 'red' : 'green'}
      label={[percent, words].filter(Boolean).join(' · ')}
    />
  )
}
