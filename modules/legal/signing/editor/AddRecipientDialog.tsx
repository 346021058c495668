import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ClientSigner } from '~/modules/legal/services/signing/createEnvelope'
import { ContactChoice } from '~/modules/legal/signing/recipients/ContactChoice'
import { recipientName } from '~/modules/legal/signing/recipients/searchRecipientContacts'
import { isEmailAddress } from '~/packages/core/signing/isEmailAddress'
import { callFunction } from '~/packages/db/callFunction'
import { useForm } from '~/shared/records/useForm'
import { PhoneField } from '~/shared/people/PhoneField'
import { Dialog } from '~/shared/ui/Dialog'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Switch } from '~/shared/ui/Switch'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  /** Who is changed; without one somebody is added. */
  signer?: ClientSigner
  order: number
  signers: ClientSigner[]
  onSave: (signer: ClientSigner) => void
  onClose: () => void
}

/** Takes people from the contacts and the team, or by name and address. */
export function AddRecipientDialog({ signer, order, signers, onSave, onClose }: Props) {
  const { t } = useTranslation('esignature')
  const hasContacts = !signer?.email
  const [source, setSource] = useState<'contacts' | 'typed'>(hasContacts ? 'contacts' : 'typed')
  const { values, field, check } = useForm(
    {
      name: signer?.name ?? '',
      email: signer?.email ?? '',
      phone: signer?.phone ?? '',
      asksCode: signer?.requireSmsVerification ?? false,
    },
    ({ name, email, phone, asksCode }) => ({
      name: !name.trim() && t('nameNeeded', 'Enter a name'),
      email: !isEmailAddress(email.trim())
        ? t('emailNeeded', 'Enter an email address')
        : signers.some((one) => one.id !== signer?.id && one.email === email.trim().toLowerCase()) &&
          t('emailDouble', 'This person is on the list already'),
      phone: asksCode && !phone.trim() && t('phoneNeeded', 'The code needs a phone number'),
    }),
  )
  const texts = useQuery({
    queryKey: ['text-connection'],
    queryFn: () => callFunction('text-connection', {}),
    staleTime: 'static',
  })
  const hasTexts = texts.data?.isConnected === true
  const save = () => {
    if (!check()) return
    const { name, email, phone, asksCode } = values
    const typed = { name: name.trim(), email: email.trim().toLowerCase(), phone: phone.trim() }
    const known = signer ?? { id: crypto.randomUUID(), order, recipientType: 'signer' as const }
    onSave({ ...known, ...typed, requireSmsVerification: asksCode })
    onClose()
  }
  return (
    <Dialog
      size="sm"
      title={signer ? t('changeRecipient', 'Change recipient') : t('addRecipient', 'Add recipient')}
      onClose={onClose}
      action={source === 'typed' ? { label: signer ? t('save', 'Save') : t('add', 'Add'), onClick: save } : undefined}
    >
      <div className="grid gap-4">
        {hasContacts && (
          <SegmentedRadioGroup
            hideLabel
            label={t('source', 'Source')}
            value={source}
            onChange={setSource}
            options={[
              { value: 'contacts', label: t('knownPeople', 'Contacts and colleagues') },
              { value: 'typed', label: t('someoneElse', 'Someone else') },
            ]}
          />
        )}
        {source === 'contacts' ? (
          <ContactChoice
            chosen={[]}
            onChoose={(contact) => {
              const address = (contact.email ?? '').toLowerCase()
              if (!signers.some((one) => one.email === address)) {
                const person = { name: recipientName(contact), email: address }
                onSave({ id: crypto.randomUUID(), order, recipientType: 'signer', ...signer, ...person })
              }
              onClose()
            }}
          />
        ) : (
          <>
            <TextField {...field('name')} required label={t('name', 'Name')} />
            <TextField {...field('email')} required type="email" label={t('email', 'Email')} />
            <PhoneField {...field('phone')} label={t('phone', 'Phone')} />
            <Switch
              {...field('asksCode')}
              label={t('asksCode', 'Ask for a code by SMS')}
              help={
                hasTexts
                  ? t('asksCodeHelp', 'Before the document shows')
                  : t('noTexts', 'SMS is not available here yet')
              }
              disabled={!hasTexts}
              value={values.asksCode && hasTexts}
            />
          </>
        )}
      </div>
    </Dialog>
  )
}
