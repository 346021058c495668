/*
 * Defines the columns of the call table: how wide each one is, which field it sorts by and what
 * its cells show. The caller supplies `hrefOf`, so the same columns can link to a call from
 * different screens. Where a call lacks a value, the cell stays empty rather than showing a
 * placeholder.
 */
import { type Call, callerName, callLength } from '~/modules/phones/services/calls/calls'
import { CallSign } from '~/modules/phones/services/calls/CallSign'
import { companyAddress } from '~/shared/customers/company'
import { text } from '~/packages/core/text'
import { Person } from '~/shared/people/Person'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { Moment } from '~/shared/ui/Moment'
import { RecordLink } from '~/shared/ui/RecordLink'
import { CallStatusBadge } from './CallStatusBadge'

/**
 * The `sort` entries name fields of the call, which can differ from the column id: 'length' sorts
 * by `duration_seconds`. A column without `sort` names no field to sort by.
 */
export const callTableColumns = (hrefOf: (call: Call) => string): RecordColumn<Call>[] => [
  {
    id: 'name',
    label: text('calls:column.name', 'Name'),
    width: 220,
    grow: 2,
    cell: (call) => (
      <span className="flex min-w-0 items-center gap-3">
        <span className="shrink-0">
          <CallSign call={call} />
        </span>
        <span className="tnum min-w-0 font-medium">
          <RecordLink name={callerName(call)} href={hrefOf(call)} url={call.contact?.avatar_url} />
        </span>
      </span>
    ),
  },
  {
    id: 'company',
    label: text('calls:column.company', 'Company'),
    width: 168,
    grow: 1,
    // Needs both the contact and the company; a call with only one of them leaves the cell empty.
    cell: ({ contact, company }) =>
      contact && company && <RecordLink name={company.name} href={companyAddress(company.id)} hasMark={false} />,
  },
  {
    id: 'status',
    label: text('calls:column.status', 'Status'),
    sort: 'status',
    width: 148,
    stays: true,
    cell: (call) => <CallStatusBadge call={call} />,
  },
  {
    id: 'length',
    label: text('calls:column.length', 'Length'),
    sort: 'duration_seconds',
    width: 72,
    isEnd: true,
    // A length of 0 is treated like a missing one and leaves the cell empty.
    cell: ({ duration_seconds: seconds }) => (seconds ? callLength(seconds) : undefined),
  },
  {
    id: 'when',
    label: text('calls:column.when', 'When'),
    sort: 'created_at',
    width: 110,
    stays: true,
    cell: ({ created_at }) => <Moment value={created_at} />,
  },
  {
    id: 'by',
    label: text('calls:column.by', 'By'),
    width: 64,
    grow: 0,
    cell: ({ created_by }) => created_by && <Person id={created_by} isFaceOnly />,
  },
]
