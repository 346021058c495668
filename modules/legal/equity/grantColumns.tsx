import { text } from '~/packages/core/text'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { StateBadge } from '~/shared/records/states'
import { Day } from '~/shared/ui/Day'
import { RecordLink } from '~/shared/ui/RecordLink'
import { grantList, grantState, grantStates } from './equity'
import type { ListedGrant } from './equityData'
import { ShareCount } from './ShareCount'

export const grantColumns: RecordColumn<ListedGrant>[] = [
  {
    id: 'holder',
    label: text('equity:holder.title', 'Holder'),
    sort: 'grantee_name',
    width: 200,
    grow: 2,
    cell: ({ id, grantee_name }) => (
      <span className="font-medium">
        <RecordLink name={grantee_name ?? ''} href={`${grantList.href}/${id}`} />
      </span>
    ),
  },
  {
    id: 'status',
    label: text('equity:status', 'Status'),
    sort: 'status',
    width: 120,
    grow: 0,
    stays: true,
    cell: ({ status }) => <StateBadge states={grantStates} state={grantState(status)} stored={status} />,
  },
  {
    id: 'source',
    label: text('equity:grant.source', 'Pool or class'),
    width: 160,
    cell: ({ plan, share_class }) => plan?.name ?? share_class.class_name,
  },
  {
    id: 'grant_date',
    label: text('equity:granted', 'Granted'),
    sort: 'grant_date',
    width: 120,
    grow: 0,
    cell: ({ grant_date }) => <Day value={grant_date} />,
  },
  {
    id: 'shares_granted',
    label: text('equity:shares', 'Shares'),
    sort: 'shares_granted',
    width: 128,
    grow: 0,
    isEnd: true,
    stays: true,
    cell: ({ shares_granted }) => <ShareCount shares={shares_granted} />,
  },
  {
    id: 'shares_vested',
    label: text('equity:vested', 'Vested'),
    sort: 'shares_vested',
    width: 128,
    grow: 0,
    isEnd: true,
    cell: ({ shares_vested }) => <ShareCount shares={Math.floor(shares_vested)} />,
  },
  {
    id: 'shares_exercised',
    label: text('equity:exercised', 'Exercised'),
    sort: 'shares_exercised',
    width: 128,
    grow: 0,
    isEnd: true,
    cell: ({ shares_exercised }) => <ShareCount shares={shares_exercised} />,
  },
]
