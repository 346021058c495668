import { Send } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Textarea } from '~/shared/ui/Textarea'
import { useMigrationReport } from './useMigrationReport'

/** What support gets to read about a move, ready to send. */
export function MigrationReport({ migrationId }: { migrationId: string }) {
  const { t } = useTranslation('migration')
  const { text, setText, isReady, send, isPending, isSent } = useMigrationReport(migrationId)
  if (isSent) {
    return (
      <output className="text-sm">
        {t('report.sent', 'Support has your report. You will find the answer under My Support.')}
      </output>
    )
  }
  return (
    <div className="grid gap-3">
      <Textarea label={t('report.title', 'Report to support')} rows={8} value={text} onChange={setText} />
      <span>
        <Button icon={Send} loading={isPending} disabled={!isReady} onClick={send}>
          {t('report.send', 'Send report')}
        </Button>
      </span>
    </div>
  )
}
