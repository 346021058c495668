/*
 * Describes the cells of the journal list for the record table. A cell receives one ListedEntry,
 * whose type is derived from the select in journalPageQuery, so a field must be selected there
 * before a cell can use it. Columns without a sort value offer no sort key.
 */
import { entryAddress } from '~/modules/finance/services/postings'
import { text } from '~/packages/core/text'
import { Person } from '~/shared/people/Person'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { Day } from '~/shared/ui/Day'
import { RecordLink } from '~/shared/ui/RecordLink'
import { EntryAmount } from './EntryAmount'
import { EntryBadge } from './EntryBadge'
import type { ListedEntry } from './journalData'

export const journalColumns: RecordColumn<ListedEntry>[] = [
  {
    id: 'reference',
    label: text('finance:reference', 'Reference'),
    sort: 'reference',
    width: 136,
    grow: 0,
    // A null reference becomes an empty name, while the link is still built from the id.
    cell: ({ id, reference }) => <RecordLink name={reference ?? ''} href={entryAddress(id)} hasMark={false} />,
  },
  {
    id: 'description',
    label: text('finance:description', 'Description'),
    sort: 'description',
    width: 240,
    grow: 2,
    cell: ({ description }) => description && <span className="font-medium">{description}</span>,
  },
  {
    id: 'state',
    label: text('finance:status', 'Status'),
    width: 112,
    grow: 0,
    // The query selects no field called state, so the badge gets the whole entry.
    cell: (entry) => <EntryBadge entry={entry} />,
  },
  {
    id: 'entry_date',
    label: text('finance:date', 'Date'),
    sort: 'entry_date',
    width: 118,
    grow: 0,
    cell: ({ entry_date }) => <Day value={entry_date} />,
  },
  {
    id: 'total_debit',
    label: text('finance:amount', 'Amount'),
    sort: 'total_debit',
    width: 136,
    grow: 0,
    isEnd: true,
    stays: true,
    cell: (entry) => <EntryAmount entry={entry} />,
  },
  {
    id: 'created_by',
    label: text('finance:postedBy', 'Posted by'),
    width: 88,
    grow: 0,
    // An entry without created_by leaves the cell empty, and Person is not rendered.
    cell: ({ created_by }) => created_by && <Person id={created_by} isFaceOnly />,
  },
]
