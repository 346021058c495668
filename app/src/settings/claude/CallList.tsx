import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Person } from '~/shared/people/Person'
import { DataTable, type TableColumn } from '~/shared/ui/DataTable'
import { Latin } from '~/shared/ui/Latin'
import type { ToolUse } from './connectorData'

function Outcome({ ok, error }: Pick<ToolUse, 'ok' | 'error'>) {
  const { t } = useTranslation('ui-settings')
  const reason = useStoredRefusal(error)
  if (ok) return t('mcp.answered', 'Answered')
  return <span className="text-red-text">{reason}</span>
}

/** What was called, when and for whom, and why it failed. */
export function CallList({ calls }: { calls: ToolUse[] }) {
  const { t, i18n } = useTranslation('ui-settings')
  const length = new Intl.NumberFormat(i18n.language, { style: 'unit', unit: 'millisecond', unitDisplay: 'short' })
  const moment = new Intl.DateTimeFormat(i18n.language, {
    day: 'numeric',
    month: 'short',
    hour: 'numeric',
    minute: '2-digit',
  })
  const when = ({ created_at }: ToolUse) => <time dateTime={created_at}>{moment.format(new Date(created_at))}</time>
  const columns: TableColumn<ToolUse>[] = [
    { id: 'tool', label: t('mcp.tool', 'Tool'), width: 120, cell: ({ tool }) => <Latin>{tool}</Latin> },
    { id: 'when', label: t('mcp.when', 'When'), width: 110, cell: when },
    {
      id: 'duration',
      label: t('mcp.duration', 'Took'),
      width: 70,
      isEnd: true,
      cell: ({ duration_ms }) => length.format(duration_ms),
    },
    {
      id: 'by',
      label: t('mcp.by', 'With'),
      width: 130,
      cell: ({ credential, user_id }) => (
        <span className="flex items-center gap-2">
          <Person id={user_id} isFaceOnly />
          <span className="truncate">{credential}</span>
        </span>
      ),
    },
    { id: 'outcome', label: t('mcp.outcome', 'Result'), width: 180, grow: 1, stays: true, cell: Outcome },
  ]
  if (calls.length === 0) {
    return <p className="text-sm text-muted-foreground">{t('mcp.noCalls', 'Claude has not looked anything up yet')}</p>
  }
  return (
    <DataTable
      label={t('mcp.calls', 'Latest calls')}
      rows={calls}
      columns={columns}
      nameOf={({ tool }) => tool}
      listRow={(call) => ({
        title: call.tool,
        end: when(call),
        detail: [call.credential, length.format(call.duration_ms)].join(' · '),
        badge: <Outcome {...call} />,
      })}
    />
  )
}
