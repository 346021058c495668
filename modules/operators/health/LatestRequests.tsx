/*
 * Shows the AI requests of the last `days` days as a table, and as shorter rows through `listRow`.
 * The rows come from `aiActivityQuery`, whose cache key holds the days, so another window is
 * another cached list. `QueryView` hands the loaded rows to the table, and the columns only format
 * them: names through `useFeatureName`, numbers in the admin's language, money through the `write`
 * it is given. Sorting works on raw values and not on formatted text, except for the feature,
 * which sorts by its shown name.
 */
import { useQuery } from '@tanstack/react-query'
import { Sparkles } from 'lucide-react'
import { WorkspaceName } from '~/modules/operators/services/WorkspaceName'
import { useFeatureName } from '~/packages/core/ai/useFeatureName'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { aiActivityQuery, type Days } from './healthData'

/**
 * `write` turns dollars into the text to show, so currency and rounding are the caller's matter.
 */
type Props = { days: Days; write: (dollars: number) => string }

/** Each request by itself, the last first, with why it failed. */
export function LatestRequests({ days, write }: Props) {
  const { t, i18n } = useTranslation('admin')
  // Made once per render and used for each row: 1840 ms is divided by 1000 and shown as 1.8
  // seconds.
  const seconds = new Intl.NumberFormat(i18n.language, {
    style: 'unit',
    unit: 'second',
    unitDisplay: 'narrow',
    maximumFractionDigits: 1,
  })
  const featureName = useFeatureName()
  // Cell, sort order and row title share this name, so the order follows the words on screen and
  // not the stored key.
  const nameOf = ({ feature }: { feature: string }) => featureName(feature)
  return (
    <QueryView
      query={useQuery(aiActivityQuery(days))}
      errorTitle={t('costs.notLoaded', 'The costs could not be loaded')}
      empty={<EmptyState icon={Sparkles} title={t('costs.none', 'Nobody used AI in this period')} />}
    >
      {(requests) => (
        <DataTable
          label={t('costs.latest', 'Latest requests')}
          rows={requests}
          nameOf={nameOf}
          columns={[
            {
              id: 'feature',
              label: t('costs.usedFor', 'Feature'),
              width: 180,
              grow: 2,
              sortBy: nameOf,
              cell: (row) => <span className="font-medium">{nameOf(row)}</span>,
            },
            {
              id: 'workspace',
              label: t('domains.workspace', 'Workspace'),
              width: 160,
              sortBy: ({ workspace_name }) => workspace_name,
              // A request without a workspace leaves the cell empty.
              cell: ({ workspace_id, workspace_name }) =>
                workspace_id && <WorkspaceName id={workspace_id} name={workspace_name} />,
            },
            {
              id: 'tokens',
              label: t('costs.tokens', 'Tokens'),
              width: 90,
              isEnd: true,
              sortBy: ({ tokens }) => tokens,
              cell: ({ tokens }) => tokens.toLocaleString(i18n.language),
            },
            {
              id: 'cost',
              label: t('costs.cost', 'Cost'),
              width: 90,
              isEnd: true,
              sortBy: ({ cost }) => cost,
              // Compared with null on purpose: a cost of 0 is still written, while an unknown cost
              // gives false, which React renders as nothing.
              cell: ({ cost }) => cost !== null && write(cost),
            },
            {
              id: 'time',
              label: t('costs.took', 'Took'),
              width: 70,
              isEnd: true,
              sortBy: ({ response_time_ms }) => response_time_ms,
              cell: ({ response_time_ms }) => seconds.format(response_time_ms / 1000),
            },
            {
              id: 'why',
              label: t('mailQueue.why', 'Why it failed'),
              width: 190,
              // No `sortBy` here. A request without an error message shows an empty cell.
              cell: ({ error_message }) => error_message && <span className="text-red-text">{error_message}</span>,
            },
            {
              id: 'at',
              label: t('mailQueue.at', 'When'),
              width: 110,
              stays: true,
              sortBy: ({ created_at }) => created_at,
              cell: ({ created_at }) => <Moment value={created_at} />,
            },
          ]}
          listRow={(row) => ({
            title: nameOf(row),
            end: <Moment value={row.created_at} />,
            detail: row.error_message ?? row.workspace_name,
          })}
        />
      )}
    </QueryView>
  )
}
