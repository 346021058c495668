/*
 * Runs one diagnostics call for an ad account as soon as the dialog is mounted, and shows
 * progress, a failure with a retry, or the report. The state of that one query decides which of
 * them is seen: while it is fetching, both the old failure and the report are hidden. The report
 * goes two ways from there: on screen its phrases are looked up in a map of translations, while
 * the copy button hands the untouched report to diagnosticsReport, which keeps it in English.
 */
import { useQuery } from '@tanstack/react-query'
import { CircleCheck, CircleX, Copy } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { failureText } from '~/shared/notices/showFailure'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { ErrorState } from '~/shared/ui/ErrorState'
import { Progress } from '~/shared/ui/Progress'
import { showToast } from '~/shared/ui/showToast'
import { diagnosticsReport } from './diagnosticsReport'

/**
 * The network is limited to these two because its name becomes part of the function that is
 * called, and diagnosticsReport takes the same pair.
 */
type Props = { network: 'linkedin' | 'tiktok'; accountId: string; onClose: () => void }

/** Asks a network several things in turn, and shows what it answers. */
export function DiagnosisDialog({ network, accountId, onClose }: Props) {
  const { t } = useTranslation('ads')
  const workspace_id = useWorkspaceId()
  // Each run asks the network afresh, so nothing may start one unseen. Without retry: false a
  // failure would be tried again before it is shown, and a return to the window could start
  // another run. With gcTime: 0 the answer is dropped once the dialog closes, so opening it again
  // does not first show an old report.
  const query = useQuery({
    queryKey: ['ad-diagnosis', network, accountId],
    // The name is put together from the network: 'tiktok' calls tiktok-ads-diagnostics.
    queryFn: () => callFunction(`${network}-ads-diagnostics`, { workspace_id, account_id: accountId }),
    retry: false,
    gcTime: 0,
    refetchOnWindowFocus: false,
  })
  // Undefined until a first answer arrives, which keeps the subtitle and the copy button away
  // until there is something to copy.
  const report = query.data
  const words = useDiagnosisWords()
  // The toast waits for the clipboard, so it appears only after the text was written.
  const copy = async () => {
    if (!report) return
    await navigator.clipboard.writeText(diagnosticsReport(network, report))
    showToast({ title: t('i18n.reportCopiedToClipboard', 'Report copied to clipboard') })
  }
  return (
    <Dialog
      title={t('diagnosis', 'Diagnosis')}
      text={report && t('i18n.diagnosticsComplete', 'Diagnostics complete')}
      onClose={onClose}
      footer={
        report && (
          <Button icon={Copy} onClick={() => void copy()}>
            {t('copyReport', 'Copy report')}
          </Button>
        )
      }
    >
      {query.isFetching && <Progress label={t('diagnosing', 'Asking the network')} />}
      {query.error && !query.isFetching && (
        <ErrorState
          size="panel"
          title={t('diagnosisFailed', 'Failed to run diagnostics')}
          text={failureText(query.error)}
          onRetry={() => void query.refetch()}
        />
      )}
      {report && !query.isFetching && (
        <>
          <p className="text-sm font-medium">{words[report.summary.recommendation] ?? report.summary.recommendation}</p>
          <ul className="mt-3 divide-y border-t">
            {report.probes.map((probe) => (
              <li key={probe.probe_name} className="flex items-start gap-3 py-3 text-sm">
                {probe.success ? (
                  <CircleCheck size={16} aria-label={t('works', 'Works')} className="mt-0.5 shrink-0 text-green-text" />
                ) : (
                  <CircleX size={16} aria-label={t('refused', 'Refused')} className="mt-0.5 shrink-0 text-red-text" />
                )}
                <span className="min-w-0">
                  {words[probe.probe_description] ?? probe.probe_description}
                  <span className="block text-xs wrap-anywhere text-muted-foreground">
                    {probe.error_message ?? `${probe.http_status} ${probe.endpoint}`}
                  </span>
                </span>
              </li>
            ))}
          </ul>
        </>
      )}
    </Dialog>
  )
}

/** What a report says, by its own words: those stay in English for the support of the network. */
function useDiagnosisWords(): Record<string, string> {
  // The keys have to match the report letter by letter, since they are the lookup: 'Sign in anew'
  // is found and shown as 'Sign in again'. A phrase without a key is shown as it came.
  // Descriptions of probes and recommendations share this one map.
  const { t } = useTranslation('ads')
  return {
    'Whose sign-in this is': t('probe.signIn', 'Whose sign-in this is'),
    'Whether the account can be read': t('probe.account', 'Whether the account can be read'),
    'Whether its campaigns can be read': t('probe.campaigns', 'Whether its campaigns can be read'),
    'The connection works': t('advice.works', 'The connection works'),
    'Sign in anew': t('advice.signIn', 'Sign in again'),
    'Sign in anew, and agree to all permissions': t('advice.agree', 'Sign in again, and agree to all permissions'),
    'Try again in a few minutes': t('advice.wait', 'Try again in a few minutes'),
    'Ask an administrator of this account at the network for access': t(
      'advice.ask',
      'Ask an administrator of this account at the network for access',
    ),
  }
}
