import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import type { WholeEnvelope } from './envelopesData'
import { useEnvelopes } from './useEnvelopes'

/** Who got no copy of a bulk envelope, with the reason; it is sent again to them alone. */
export function BulkRest({ envelope }: { envelope: WholeEnvelope }) {
  const { t } = useTranslation('esignature')
  const { sendEnvelope } = useEnvelopes()
  const rest = envelope.bulk_recipients
  const [addresses, setAddresses] = useState<Record<string, string>>({})
  const again = useMutation({
    mutationFn: () =>
      sendEnvelope(
        envelope.id,
        rest.map(({ id, name, email }) => ({ id, name, email: (addresses[id] ?? email).trim() })),
      ),
    onSuccess: ({ successCount }) =>
      showToast({ title: t('bulkDone', 'Bulk send complete: {{count}} envelopes sent!', { count: successCount }) }),
    meta: { failureTitle: t('i18n.failedToSendEnvelope', 'Failed to send envelope') },
  })
  if (!envelope.is_bulk_send || envelope.status !== 'sent') return null
  if (rest.length === 0) {
    return <p className="mb-4 text-sm text-muted-foreground">{t('bulkAll', 'Everybody on the list got a copy.')}</p>
  }
  return (
    <section className="mb-5 rounded-lg border bg-background p-4">
      <h2 className="text-sm font-semibold">{t('bulkRest', 'No copy yet: {{count}}', { count: rest.length })}</h2>
      <ul className="mt-3 grid gap-3">
        {rest.map(({ id, name, email, error }) => (
          <li key={id}>
            <TextField
              label={name}
              value={addresses[id] ?? email}
              onChange={(next) => setAddresses({ ...addresses, [id]: next })}
              problem={addresses[id] === undefined ? error : undefined}
            />
          </li>
        ))}
      </ul>
      <div className="mt-3">
        <Button loading={again.isPending} onClick={() => again.mutate()}>
          {t('sendAgain', 'Send again')}
        </Button>
      </div>
    </section>
  )
}
