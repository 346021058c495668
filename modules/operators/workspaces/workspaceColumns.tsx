import { workspaceAddress } from '~/modules/operators/services/workspaceAddress'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { Latin } from '~/shared/ui/Latin'
import { Moment } from '~/shared/ui/Moment'
import { RecordLink } from '~/shared/ui/RecordLink'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Tooltip } from '~/shared/ui/Tooltip'
import { SubstanceSummaryCell, TrendBadge } from './SubstanceSummaryCell'
import { describeAppOrigin } from './workspaces'
import type { ListedWorkspace } from './workspacesData'

type Origin = Pick<ListedWorkspace, 'created_via' | 'app_flavor_label' | 'created_store_app_key'>

export function OriginChip({ workspace }: { workspace: Origin }) {
  const { t } = useTranslation('admin')
  const { icon: Icon, chipText, tooltip } = describeAppOrigin(workspace, t)
  return (
    <Tooltip text={tooltip}>
      <span className="inline-flex min-w-0 items-center gap-1.5 text-muted-foreground">
        <Icon size={14} aria-hidden className="shrink-0" />
        <span className="truncate">{chipText}</span>
      </span>
    </Tooltip>
  )
}

export function SuspendedBadge() {
  const { t } = useTranslation('admin')
  return <StatusBadge status="suspended" variant="orange" label={t('workspaces.suspended', 'Suspended')} />
}

export const workspaceColumns: RecordColumn<ListedWorkspace>[] = [
  {
    id: 'name',
    label: text('admin:workspaces.name', 'Name'),
    sort: 'name',
    width: 240,
    grow: 2,
    cell: ({ id, name, brand_favicon_url, brand_logo_url, is_suspended }) => (
      <span className="flex min-w-0 items-center gap-2 font-medium">
        <RecordLink name={name} href={workspaceAddress(id)} url={brand_favicon_url || brand_logo_url} shape="square" />
        {is_suspended && <SuspendedBadge />}
      </span>
    ),
  },
  {
    id: 'slug',
    label: text('admin:workspaces.address', 'Address'),
    sort: 'slug',
    width: 150,
    cell: ({ slug }) => slug && <Latin>{slug}</Latin>,
  },
  {
    id: 'origin',
    label: text('admin:workspaces.origin', 'Origin'),
    width: 130,
    cell: (workspace) => <OriginChip workspace={workspace} />,
  },
  {
    id: 'substance',
    label: text('admin:workspaces.content', 'Content'),
    width: 220,
    grow: 2,
    cell: ({ substance }) => <SubstanceSummaryCell substance={substance} />,
  },
  {
    id: 'trend',
    label: text('admin:workspaces.trend', 'Trend'),
    width: 110,
    cell: ({ substance }) => <TrendBadge trend={substance?.trend} />,
  },
  {
    id: 'people',
    label: text('admin:workspaces.people', 'People'),
    width: 80,
    isEnd: true,
    cell: ({ memberships }) => memberships[0]?.count ?? 0,
  },
  {
    id: 'created',
    label: text('admin:workspaces.created', 'Created'),
    sort: 'created_at',
    width: 110,
    cell: ({ created_at }) => <Moment value={created_at} />,
  },
]
