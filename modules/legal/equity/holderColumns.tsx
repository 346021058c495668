import { comma } from '~/packages/core/languages/comma'
import { text } from '~/packages/core/text'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { RecordLink } from '~/shared/ui/RecordLink'
import { holderList, holderTypes } from './equity'
import type { ListedHolder } from './equityData'
import { IssuedPart, KindName } from './HolderCells'
import { ShareCount } from './ShareCount'

export const holderColumns: RecordColumn<ListedHolder>[] = [
  {
    id: 'name',
    label: text('equity:name', 'Name'),
    sort: 'name',
    width: 220,
    grow: 2,
    cell: ({ id, name }) => (
      <span className="font-medium">
        <RecordLink name={name} href={`${holderList.href}/${id}`} />
      </span>
    ),
  },
  {
    id: 'kind',
    label: text('equity:kind', 'Kind'),
    sort: 'stakeholder_type',
    width: 112,
    grow: 0,
    cell: ({ stakeholder_type }) => <KindName names={holderTypes} value={stakeholder_type} />,
  },
  { id: 'email', label: text('equity:email', 'Email'), sort: 'email', width: 180, cell: ({ email }) => email },
  {
    id: 'class',
    label: text('equity:class.title', 'Class'),
    width: 128,
    cell: ({ cap_table_entries }) => cap_table_entries.map(({ share_class }) => share_class).join(comma()),
  },
  {
    id: 'shares_owned',
    label: text('equity:shares', 'Shares'),
    sort: 'shares_owned',
    width: 136,
    grow: 0,
    isEnd: true,
    stays: true,
    cell: ({ shares_owned }) => <ShareCount shares={shares_owned} />,
  },
  {
    id: 'part',
    label: text('equity:issued', 'Issued'),
    width: 96,
    grow: 0,
    isEnd: true,
    stays: true,
    cell: ({ shares_owned }) => <IssuedPart shares={shares_owned} />,
  },
]
