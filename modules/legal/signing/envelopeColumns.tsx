import { envelopeAddress } from '~/modules/legal/services/signing/envelopes'
import { text } from '~/packages/core/text'
import { Person } from '~/shared/people/Person'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { Day } from '~/shared/ui/Day'
import { RecordLink } from '~/shared/ui/RecordLink'
import { EnvelopeBadge } from './EnvelopeBadge'
import type { ListedEnvelope } from './envelopesData'
import { SignerFaces } from './SignerFaces'

export const envelopeColumns: RecordColumn<ListedEnvelope>[] = [
  {
    id: 'name',
    label: text('esignature:document', 'Document'),
    sort: 'name',
    width: 260,
    grow: 2,
    cell: ({ id, name }) => <RecordLink name={name} href={envelopeAddress(id)} hasMark={false} />,
  },
  {
    id: 'signers',
    label: text('esignature:signers', 'Signers'),
    width: 180,
    grow: 1,
    cell: ({ signers }) => <SignerFaces signers={signers} />,
  },
  {
    id: 'status',
    label: text('esignature:statusLabel', 'Status'),
    sort: 'status',
    width: 124,
    stays: true,
    cell: ({ status }) => <EnvelopeBadge status={status} />,
  },
  {
    id: 'sent',
    label: text('esignature:sentOn', 'Sent'),
    sort: 'sent_at',
    width: 118,
    cell: ({ sent_at, scheduled_send_at }) => {
      const day = sent_at ?? scheduled_send_at
      return day && <Day value={day} />
    },
  },
  {
    id: 'until',
    label: text('esignature:until', 'Sign by'),
    sort: 'expires_at',
    width: 118,
    cell: ({ expires_at, status }) => expires_at && status === 'sent' && <Day value={expires_at} />,
  },
  {
    id: 'sender',
    label: text('esignature:sender', 'Sender'),
    width: 72,
    grow: 0,
    cell: ({ created_by }) => created_by && <Person id={created_by} isFaceOnly />,
  },
]
