import { Check, Copy } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { buildErrorReportText } from '~/packages/core/errors/errorReport'
import { Button } from '~/shared/ui/Button'
import type { Failure } from './ErrorBoundary'
import { useCrashReport } from './useCrashReport'

/** The number by which support finds the failure, the details to copy, and whether the report has arrived. */
export function ErrorNumber({ failure, section }: { failure: Failure; section?: string }) {
  const { t } = useTranslation('common')
  const { outcome, send } = useCrashReport(failure)
  const [isCopied, setCopied] = useState(false)
  const copy = async () => setCopied(await copyTextToClipboard(buildErrorReportText({ ...failure, section })))
  const words = {
    sending: t('errors.reporting', 'Reporting this to support…'),
    sent: t('errors.reported', 'Support has been notified'),
    sent_unattributed: t('errors.reportedWithoutName', 'Support has been notified, without your name'),
    failed: t('errors.reportFailed', 'The report could not be sent'),
  }
  return (
    <div className="flex flex-col items-center gap-1 text-xs text-muted-foreground">
      <p className="flex flex-wrap items-center justify-center gap-2">
        <bdi className="tnum">{t('errors.number', 'Error {{number}}', { number: failure.errorId })}</bdi>
        <Button size="xs" variant="soft" icon={isCopied ? Check : Copy} onClick={() => void copy()}>
          {isCopied ? t('copied', 'Copied') : t('errors.copyDetails', 'Copy details')}
        </Button>
      </p>
      <output className="flex min-h-6 items-center gap-2">
        {words[outcome]}
        {outcome === 'failed' && (
          <Button size="xs" variant="link" onClick={send}>
            {t('errors.reportAgain', 'Send again')}
          </Button>
        )}
      </output>
    </div>
  )
}
