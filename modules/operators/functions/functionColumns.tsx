/*
 * Describes the columns of the functions table and how the state of a function is shown. The list
 * is built once when the module loads, so labels are kept as keys with English texts, while the
 * cells render per row.
 */
import { text } from '~/packages/core/text'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { StateBadge } from '~/shared/records/states'
import { Moment } from '~/shared/ui/Moment'
import { RecordLink } from '~/shared/ui/RecordLink'
import { Tag } from '~/shared/ui/Tag'
import { functionList, functionStates, stateOfFunction } from './functions'
import type { ListedFunction } from './functionsData'

/**
 * The type is borrowed from stateOfFunction, so a row needs just the fields that this function
 * reads.
 */
export function FunctionBadge({ row }: { row: Parameters<typeof stateOfFunction>[0] }) {
  const state = stateOfFunction(row)
  return <StateBadge states={functionStates} state={state} stored={state} />
}

function Drift({ row: { matches_source } }: { row: Pick<ListedFunction, 'matches_source'> }) {
  const { t } = useTranslation('rollout')
  // Compares with false itself, so null or undefined shows no tag.
  return matches_source === false && <Tag color="amber">{t('functions.differs', 'Differs from source')}</Tag>
}

export const functionColumns: RecordColumn<ListedFunction>[] = [
  {
    id: 'function_slug',
    label: text('rollout:functions.name', 'Function'),
    sort: 'function_slug',
    width: 240,
    grow: 2,
    cell: ({ function_slug: slug }) => <RecordLink name={slug} href={`${functionList.href}/${slug}`} hasMark={false} />,
  },
  {
    id: 'status',
    label: text('common:statusLabel', 'Status'),
    width: 200,
    stays: true,
    cell: (row) => (
      <span className="flex items-center gap-2">
        <FunctionBadge row={row} /> <Drift row={row} />
      </span>
    ),
  },
  {
    id: 'category',
    label: text('rollout:functions.category', 'Area'),
    sort: 'category',
    width: 110,
    cell: ({ category }) => category,
  },
  {
    id: 'version',
    label: text('rollout:functions.version', 'Version'),
    width: 80,
    isEnd: true,
    // The chosen version wins: chosen 4 and current 7 show 4, and without a chosen one it is 7.
    cell: ({ chosen_version, current_version }) => chosen_version ?? current_version,
  },
  {
    id: 'last_invoked_at',
    label: text('rollout:functions.lastCall', 'Last call'),
    sort: 'last_invoked_at',
    width: 110,
    // Without a last call the cell stays empty.
    cell: ({ last_invoked_at: at }) => at && <Moment value={at} />,
  },
  {
    id: 'callers',
    label: text('rollout:functions.callers', 'Callers'),
    sort: 'callers',
    width: 90,
    isEnd: true,
    cell: ({ callers }) => callers,
  },
]
