import { text } from '~/packages/core/text'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { Day } from '~/shared/ui/Day'
import { TextLink } from '~/shared/ui/TextLink'
import { grantList, holderList } from './equity'
import type { LedgerLine } from './equityData'
import { LineKind } from './LineKind'
import { ShareAmount } from './ShareAmount'
import { ShareCount } from './ShareCount'

const holder = (id: string | null, name: string | undefined) =>
  id && (
    <TextLink isPlain to={`${holderList.href}/${id}`}>
      {name}
    </TextLink>
  )

export const ledgerColumns: RecordColumn<LedgerLine>[] = [
  {
    id: 'day',
    label: text('equity:day', 'Day'),
    sort: 'transaction_date',
    width: 118,
    grow: 0,
    cell: ({ transaction_date }) => <Day value={transaction_date} />,
  },
  {
    id: 'kind',
    label: text('equity:kind', 'Kind'),
    sort: 'transaction_type',
    width: 128,
    grow: 0,
    cell: (line) =>
      line.grant_id ? (
        <TextLink isPlain to={`${grantList.href}/${line.grant_id}`}>
          <LineKind line={line} />
        </TextLink>
      ) : (
        <LineKind line={line} />
      ),
  },
  {
    id: 'from',
    label: text('equity:from', 'From'),
    width: 152,
    cell: ({ from_stakeholder_id, from }) => holder(from_stakeholder_id, from?.name),
  },
  {
    id: 'to',
    label: text('equity:to', 'To'),
    width: 152,
    stays: true,
    cell: ({ to_stakeholder_id, to }) => <span className="font-medium">{holder(to_stakeholder_id, to?.name)}</span>,
  },
  {
    id: 'class',
    label: text('equity:class.title', 'Class'),
    width: 112,
    cell: ({ share_class }) => share_class?.class_name,
  },
  {
    id: 'shares',
    label: text('equity:shares', 'Shares'),
    sort: 'shares',
    width: 136,
    grow: 0,
    isEnd: true,
    stays: true,
    cell: ({ shares }) => <ShareCount shares={shares} />,
  },
  {
    id: 'price',
    label: text('equity:pricePerShare', 'Price per share'),
    width: 112,
    grow: 0,
    isEnd: true,
    cell: ({ price_per_share }) => <ShareAmount amount={price_per_share} isPrice />,
  },
  {
    id: 'total',
    label: text('equity:total', 'Total'),
    sort: 'total_consideration',
    width: 112,
    grow: 0,
    isEnd: true,
    cell: ({ total_consideration }) => <ShareAmount amount={total_consideration} />,
  },
  {
    id: 'certificate',
    label: text('equity:certificateNumber', 'Certificate number'),
    width: 152,
    cell: ({ certificate_number }) => certificate_number,
  },
  { id: 'round', label: text('equity:round.title', 'Round'), width: 112, cell: ({ round }) => round?.round_name },
  { id: 'notes', label: text('equity:notes', 'Notes'), width: 160, cell: ({ notes }) => notes },
]
