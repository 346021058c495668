import { useMutation, useQuery } from '@tanstack/react-query'
import { X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { envelopeAddress } from '~/modules/legal/services/signing/envelopes'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { RecordLink } from '~/shared/ui/RecordLink'
import { TextField } from '~/shared/ui/TextField'
import { EnvelopeBadge } from './EnvelopeBadge'
import { leaveOutRecipient, linkedEnvelopesQuery, type WholeEnvelope } from './envelopesData'
import { useEnvelopes } from './useEnvelopes'

/** The copies of a bulk envelope, and who got none, with the reason: it is sent again to them alone. */
export function BulkCopies({ envelope }: { envelope: WholeEnvelope }) {
  const { t } = useTranslation('esignature')
  const { sendEnvelope, refresh } = useEnvelopes()
  const rest = envelope.bulk_recipients.filter(({ error }) => error)
  const waiting = envelope.bulk_recipients.length - rest.length
  const [addresses, setAddresses] = useState<Record<string, string>>({})
  const again = useMutation({
    mutationFn: () =>
      sendEnvelope(
        envelope.id,
        rest.map(({ id, name, email }) => ({ id, name, email: (addresses[id] ?? email).trim() })),
      ),
    onSuccess: () => setAddresses({}),
    meta: { failureTitle: t('i18n.failedToSendEnvelope', 'Failed to send envelope') },
  })
  const leaveOut = useMutation({
    mutationFn: (recipientId: string) => leaveOutRecipient(envelope.id, recipientId),
    onSettled: refresh,
    meta: { failureTitle: t('notLeftOut', 'The list could not be changed') },
  })
  const { data: copies = [] } = useQuery(linkedEnvelopesQuery(envelope.workspace_id, 'bulk_envelope_id', envelope.id))
  const own = (
    <section aria-label={t('copies', 'Copies')}>
      <h2 className="mb-1 text-sm font-semibold">{t('copies', 'Copies')}</h2>
      {waiting > 0 && (
        <output className="block py-2 text-sm text-muted-foreground">
          {t('copiesToCome', {
            count: waiting,
            defaultValue_one: '{{count}} copy is being sent',
            defaultValue_other: '{{count}} copies are being sent',
          })}
        </output>
      )}
      <ul className="divide-y">
        {copies.map(({ id, name, status }) => (
          <li key={id} className="flex items-center gap-2 py-2 text-sm">
            <span className="min-w-0 flex-1 truncate">
              <RecordLink name={name.replace(`${envelope.name} — `, '')} href={envelopeAddress(id)} hasMark={false} />
            </span>
            <EnvelopeBadge status={status} />
          </li>
        ))}
      </ul>
    </section>
  )
  if (rest.length === 0) return own
  return (
    <>
      <section className="mb-5 rounded-lg border bg-background p-4">
        <h2 className="text-sm font-semibold">{t('bulkRest', 'No copy yet: {{count}}', { count: rest.length })}</h2>
        <ul className="mt-3 grid gap-3">
          {rest.map(({ id, name, email, error }) => (
            <li key={id} className="relative">
              <TextField
                label={name}
                value={addresses[id] ?? email}
                onChange={(next) => setAddresses({ ...addresses, [id]: next })}
                problem={addresses[id] === undefined ? error : undefined}
              />
              <span className="absolute -end-1.5 -top-1.5">
                <IconButton
                  size="sm"
                  icon={X}
                  label={t('leaveOut', 'Leave {{name}} out', { name })}
                  disabled={again.isPending || leaveOut.isPending}
                  onClick={() => leaveOut.mutate(id)}
                />
              </span>
            </li>
          ))}
        </ul>
        <div className="mt-3">
          <Button loading={again.isPending} onClick={() => again.mutate()}>
            {t('sendAgain', 'Send again')}
          </Button>
        </div>
      </section>
      {own}
    </>
  )
}
