import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ClientSigner } from '~/modules/legal/services/signing/createEnvelope'
import { ContactChoice } from '~/modules/legal/signing/recipients/ContactChoice'
import { recipientName } from '~/modules/legal/signing/recipients/searchRecipientContacts'
import { isEmailAddress } from '~/packages/core/signing/isEmailAddress'
import { callFunction } from '~/packages/db/callFunction'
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
  const [name, setName] = useState(signer?.name ?? '')
  const [email, setEmail] = useState(signer?.email ?? '')
  const [phone, setPhone] = useState(signer?.phone ?? '')
  const [asksCode, setAsksCode] = useState(signer?.requireSmsVerification ?? false)
  const [isTried, setTried] = useState(false)
  const texts = useQuery({
    queryKey: ['text-connection'],
    queryFn: () => callFunction('text-connection', {}),
    staleTime: 'static',
  })
  const hasTexts = texts.data?.isConnected === true
  const isDouble = signers.some((one) => one.id !== signer?.id && one.email === email.trim().toLowerCase())
  const problems = {
    name: name.trim() ? undefined : t('nameNeeded', 'Enter a name'),
    email: !isEmailAddress(email.trim())
      ? t('emailNeeded', 'Enter an email address')
      : isDouble
        ? t('emailDouble', 'This person is on the list already')
        : undefined,
    phone: asksCode && !phone.trim() ? t('phoneNeeded', 'The code needs a phone number') : undefined,
  }
  const save = () => {
    setTried(true)
    if (problems.name || problems.email || problems.phone) return
    const typed = { name: name.trim(), email: email.trim().toLowerCase(), phone: phone.trim() }
    const known = signer ?? { id: crypto.randomUUID(), order, recipientType: 'signer' as const }
    onSave({ ...known, ...typed, requireSmsVerification: asksCode })
    onClose()
  }
  const shown = (problem: string | undefined) => (isTried ? problem : undefined)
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
            <TextField
              required
              label={t('name', 'Name')}
              value={name}
              onChange={setName}
              problem={shown(problems.name)}
            />
            <TextField
              required
              type="email"
              label={t('email', 'Email')}
              value={email}
              onChange={setEmail}
              problem={shown(problems.email)}
            />
            <TextField
              type="tel"
              label={t('phone', 'Phone')}
              value={phone}
              onChange={setPhone}
              problem={shown(problems.phone)}
            />
            <Switch
              label={t('asksCode', 'Ask for a code by text message')}
              help={
                hasTexts
                  ? t('asksCodeHelp', 'Before the document shows')
                  : t('noTexts', 'This copy has no provider for text messages')
              }
              disabled={!hasTexts}
              value={asksCode && hasTexts}
              onChange={setAsksCode}
            />
          </>
        )}
      </div>
    </Dialog>
  )
}
