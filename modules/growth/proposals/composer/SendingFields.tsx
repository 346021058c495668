import { FileSignature, Mail, Plus, Save, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { LetterLanguage } from '~/shared/customers/LetterLanguage'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Problem } from '~/shared/ui/Problem'
import { TagInput } from '~/shared/ui/TagInput'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { ComposerOptionCard } from './ComposerOptionCard'
import { MissingAddress } from './MissingAddress'
import type { GivenContact, SendingControl, Way } from './useSending'

type Props = {
  control: SendingControl
  ways: Way[]
  contact: GivenContact
}

/** What a choice brings stands in view. */
const showFields = (fields: HTMLElement | null) => fields?.scrollIntoView({ block: 'nearest' })

/** Whom a document goes to, and whether they only read it or sign one by one. */
export function SendingFields({ control, ways, contact }: Props) {
  const { t } = useTranslation('proposals')
  const { to, change, isAdmin } = control
  const problem = control.problemWith(contact)
  const cards = {
    email: { icon: Mail, label: t('byEmail', 'By email'), hint: t('byEmailHint', 'The customer accepts by a link') },
    signature: {
      icon: FileSignature,
      label: t('forSignature', 'For signature'),
      hint: t('forSignatureHint', 'Several people sign, each by their own link'),
    },
    save: { icon: Save, label: t('saveOnly', 'Save only'), hint: t('saveOnlyHint', 'Stays a draft for later') },
  }
  const choose = (way: Way) => {
    const own = contact && { name: contact.name, email: contact.email ?? '' }
    const signers = to.signers.length > 0 ? to.signers : [own ?? { name: '', email: '' }]
    change({ way, ...(way === 'signature' && { signers }) })
  }
  const setSigner = (place: number, part: object) =>
    change({ signers: to.signers.map((one, index) => (index === place ? { ...one, ...part } : one)) })
  return (
    <div className="grid gap-4">
      <fieldset
        aria-label={t('way', 'How it goes out')}
        className={`grid gap-2 ${ways.length > 2 ? 'sm:grid-cols-3' : 'sm:grid-cols-2'}`}
      >
        {ways.map((way) => (
          <ComposerOptionCard key={way} {...cards[way]} active={to.way === way} onClick={() => choose(way)} />
        ))}
      </fieldset>
      {to.way === 'signature' && !isAdmin && (
        <p className="rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text">
          {t('adminOnlyText', 'Only admins can send documents for signature. Save it, and ask one of them to send it.')}
        </p>
      )}
      {to.way === 'signature' && (
        <fieldset ref={showFields} className="grid scroll-mb-4 gap-2">
          <legend className="mb-1.5 text-sm font-medium">{t('signers', 'Who signs')}</legend>
          {to.signers.map((signer, place) => (
            // The place is all that tells two empty rows apart.
            // oxlint-disable-next-line react/no-array-index-key
            <div key={place} className="flex gap-2">
              <div className="grid min-w-0 flex-1 grid-cols-2 gap-2">
                <TextField
                  hideLabel
                  label={t('signerName', 'Name')}
                  placeholder={t('signerName', 'Name')}
                  autoComplete="off"
                  value={signer.name}
                  onChange={(name) => setSigner(place, { name })}
                />
                <TextField
                  hideLabel
                  type="email"
                  label={t('signerEmail', 'Email')}
                  placeholder={t('signerEmail', 'Email')}
                  autoComplete="off"
                  value={signer.email}
                  onChange={(email) => setSigner(place, { email })}
                />
              </div>
              <IconButton
                icon={X}
                label={t('removeSigner', 'Remove signer')}
                disabled={to.signers.length === 1}
                onClick={() => change({ signers: to.signers.filter((_, index) => index !== place) })}
              />
            </div>
          ))}
          <div className="-ms-2.5">
            <Button
              size="sm"
              variant="ghost"
              icon={Plus}
              onClick={() => change({ signers: [...to.signers, { name: '', email: '' }] })}
            >
              {t('addSigner', 'Add signer')}
            </Button>
          </div>
          {problem && <Problem size="sm">{problem}</Problem>}
        </fieldset>
      )}
      {to.way === 'email' && (
        <TagInput
          label={contact?.email ? t('alsoTo', 'Also to') : t('to', 'To')}
          help={contact?.email ? t('goesTo', 'Goes to {{name}}, {{email}}', { ...contact }) : undefined}
          placeholder={t('address', 'name@company.com')}
          value={to.addresses}
          onChange={(addresses) => change({ addresses })}
          problem={problem}
        />
      )}
      {to.way === 'email' && contact && !contact.email && contact.email !== undefined && (
        <MissingAddress id={contact.id} name={contact.name} />
      )}
      {to.way !== 'save' && (
        <div className="grid gap-1">
          <Textarea
            rows={2}
            label={t('message', 'Message')}
            placeholder={t('messageUse', 'A few words above the link')}
            value={to.message}
            onChange={(message) => change({ message })}
          />
          <span className="-ms-2.5">
            <LetterLanguage value={control.languageOf(contact)} onChange={(language) => change({ language })} />
          </span>
        </div>
      )}
    </div>
  )
}
