import { CustomerLink } from '~/shared/customers/CustomerLink'
import { proposalAddress } from '~/modules/growth/services/proposals'
import { text } from '~/packages/core/text'
import { Person } from '~/shared/people/Person'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { Day } from '~/shared/ui/Day'
import { RecordLink } from '~/shared/ui/RecordLink'
import { ProposalAmount } from './ProposalAmount'
import { ProposalBadge } from './ProposalBadge'
import { lastDay } from './proposals'
import type { ListedProposal } from './proposalsData'

export const proposalColumns: RecordColumn<ListedProposal>[] = [
  {
    id: 'title',
    label: text('proposals:title', 'Title'),
    sort: 'title',
    width: 240,
    grow: 2,
    cell: ({ id, title }) => <RecordLink name={title} href={proposalAddress(id)} hasMark={false} />,
  },
  {
    id: 'customer',
    label: text('proposals:customer', 'Customer'),
    width: 180,
    grow: 1,
    cell: ({ company, contact }) => <CustomerLink {...{ company, contact }} />,
  },
  {
    id: 'status',
    label: text('proposals:state', 'Status'),
    sort: 'status',
    width: 132,
    stays: true,
    cell: (proposal) => <ProposalBadge proposal={proposal} />,
  },
  {
    id: 'sent',
    label: text('proposals:sentOn', 'Sent'),
    sort: 'sent_at',
    width: 118,
    cell: ({ sent_at }) => sent_at && <Day value={sent_at} />,
  },
  {
    id: 'until',
    label: text('proposals:validUntil', 'Valid until'),
    sort: 'valid_until',
    width: 118,
    cell: ({ valid_until }) => valid_until && <Day value={lastDay(valid_until)!} />,
  },
  {
    id: 'amount',
    label: text('proposals:amount', 'Amount'),
    sort: 'total',
    width: 136,
    isEnd: true,
    stays: true,
    cell: (proposal) => <ProposalAmount proposal={proposal} />,
  },
  {
    id: 'owner',
    label: text('crm:owner', 'Owner'),
    width: 112,
    grow: 0,
    cell: ({ created_by }) => created_by && <Person id={created_by} isFaceOnly />,
  },
]
