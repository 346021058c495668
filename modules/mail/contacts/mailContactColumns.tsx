import { Star } from 'lucide-react'
import { text } from '~/packages/core/text'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { Latin } from '~/shared/ui/Latin'
import { Moment } from '~/shared/ui/Moment'
import { RecordLink } from '~/shared/ui/RecordLink'
import { Tag } from '~/shared/ui/Tag'
import { nameOfContact, type MailContactRow } from './mailContacts'

/** `addressOf` opens a contact beside the list. */
export const mailContactColumns = (
  addressOf: (id: string) => string,
  userId: string,
): RecordColumn<MailContactRow>[] => [
  {
    id: 'name',
    label: text('addressBook:name', 'Name'),
    sort: 'name',
    width: 200,
    grow: 2,
    cell: (contact) => (
      <span className="flex items-center gap-1.5 font-medium">
        <RecordLink name={nameOfContact(contact)} href={addressOf(contact.id)} url={contact.avatar} />
        {contact.favorite && contact.created_by === userId && (
          <Star size={14} className="shrink-0 fill-current text-amber" aria-hidden />
        )}
      </span>
    ),
  },
  {
    id: 'email',
    label: text('addressBook:email', 'Email'),
    sort: 'email',
    width: 200,
    cell: ({ email }) => <Latin>{email}</Latin>,
  },
  {
    id: 'company',
    label: text('addressBook:company', 'Company'),
    sort: 'company',
    width: 140,
    cell: ({ company }) => company,
  },
  {
    id: 'groups',
    label: text('addressBook:groups', 'Groups'),
    width: 140,
    cell: ({ groups }) =>
      groups.length > 0 && (
        <span className="flex gap-1">
          {groups.map((group) => (
            <Tag key={group}>{group}</Tag>
          ))}
        </span>
      ),
  },
  {
    id: 'last_contacted',
    label: text('addressBook:lastContacted', 'Last email'),
    sort: 'last_contacted',
    width: 112,
    cell: ({ last_contacted }) => last_contacted && <Moment value={last_contacted} />,
  },
]
