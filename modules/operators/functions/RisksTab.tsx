/*
 * Lists what is wrong with the functions, with a checkbox that brings in resolved risks too. Its
 * value goes into the query, so ticking it asks for another set of rows instead of filtering those
 * at hand. Each risk has a badge, which the table and the list form share, and leads to the page
 * of its function.
 */
import { colon } from '~/packages/core/languages/colon'
import { useQuery } from '@tanstack/react-query'
import { ShieldCheck } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text, type Text } from '~/packages/core/text'
import { Checkbox } from '~/shared/ui/Checkbox'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordLink } from '~/shared/ui/RecordLink'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { Tone } from '~/shared/ui/tones'
import { functionList } from './functions'
import { risksQuery, type FunctionRisk } from './functionsData'

/**
 * Maps a stored severity to its label and colour. The labels are kept as key and English text
 * because no translation function is at hand outside a component, and RiskBadge translates them
 * when it renders.
 */
const severities: Record<string, [Text, Tone]> = {
  critical: [text('rollout:risks.critical', 'Critical'), 'red'],
  high: [text('rollout:risks.high', 'High'), 'orange'],
  low: [text('rollout:risks.low', 'Low'), 'neutral'],
}

function RiskBadge({ risk: { severity, resolved_at } }: { risk: FunctionRisk }) {
  const { t } = useTranslation('rollout')
  // Being resolved outranks the severity: a critical risk with a resolved_at shows green and not
  // red.
  if (resolved_at) return <StatusBadge status="resolved" variant="green" label={t('risks.resolved', 'Resolved')} />
  // A severity without an entry is shown as low, so "medium" would get the neutral badge. The
  // stored word is still passed on as the status.
  const [label, tone] = severities[severity] ?? [text('rollout:risks.low', 'Low'), 'neutral']
  return <StatusBadge status={severity} variant={tone} label={t(label.key, label.english)} />
}

/** What the checks found. The next good check resolves it. */
export function RisksTab() {
  const { t } = useTranslation('rollout')
  // Lives in this tab alone, so leaving the tab unmounts it and the next visit starts with the box
  // unticked.
  const [hasResolved, setHasResolved] = useState(false)
  // One function can have several risks, so a row is named by slug and message together. The slug
  // alone would give such rows the same name.
  return (
    <>
      <div className="shrink-0 px-4 py-4 md:px-6">
        <Checkbox label={t('risks.withResolved', 'Also resolved ones')} value={hasResolved} onChange={setHasResolved} />
      </div>
      <QueryView
        query={useQuery(risksQuery(hasResolved))}
        errorTitle={t('risks.failed', 'Risks could not be loaded')}
        empty={
          <EmptyState
            icon={ShieldCheck}
            title={t('risks.none', 'No open risks')}
            text={t('risks.noneText', 'What checks find appears here.')}
          />
        }
      >
        {(risks) => (
          <DataTable
            label={t('functions.risks', 'Risks')}
            rows={risks}
            nameOf={(risk) => `${risk.function_slug}${colon()}${risk.message}`}
            columns={[
              {
                id: 'function_slug',
                label: t('functions.name', 'Function'),
                width: 220,
                // The slug is both the name and the last part of the address.
                cell: ({ function_slug: slug }) => (
                  <RecordLink name={slug} href={`${functionList.href}/${slug}`} hasMark={false} />
                ),
              },
              {
                id: 'severity',
                label: t('risks.severity', 'Severity'),
                width: 110,
                stays: true,
                cell: (risk) => <RiskBadge risk={risk} />,
              },
              {
                id: 'message',
                label: t('risks.message', 'What is wrong'),
                width: 260,
                grow: 2,
                // Shown as it is stored, without translation.
                cell: ({ message }) => message,
              },
              {
                id: 'last_seen_at',
                label: t('risks.seen', 'Last seen'),
                width: 110,
                cell: (risk) => <Moment value={risk.last_seen_at} />,
              },
            ]}
            listRow={(risk) => ({
              href: `${functionList.href}/${risk.function_slug}`,
              title: risk.function_slug,
              detail: risk.message,
              badge: <RiskBadge risk={risk} />,
            })}
          />
        )}
      </QueryView>
    </>
  )
}
