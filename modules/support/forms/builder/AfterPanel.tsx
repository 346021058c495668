/*
 * Edits what follows once a form has been sent: the thanks, a page to open, whether the sender
 * becomes a contact, and who is told by email. The values are read from the observable content of
 * the form editor, and each edit goes back through editor.change, so the panel keeps no copy of
 * the form. Recipients works on the same content and receives the change function from the panel;
 * only the address being typed is local to it.
 */
import { useState } from 'react'
import { contactStatus, contactStatuses } from '~/modules/growth/services/contactList'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmail } from '~/packages/core/people/isEmail'
import { safeWebAddress } from '~/packages/core/forms/safeWebAddress'
import { text } from '~/packages/core/text'
import { useObservable } from '~/shared/editor/observable'
import { useStateOptions } from '~/shared/records/states'
import { IconButton } from '~/shared/ui/IconButton'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { X } from 'lucide-react'
import { useFormEditor, type EditedForm } from './formEditor'

/** What a visitor sees once they have sent the form, and what happens with their answers. */
export function AfterPanel() {
  const { t } = useTranslation('forms')
  const editor = useFormEditor()
  const form = useObservable(editor.content)
  // Takes just the fields that differ and files each edit of this panel under the same label.
  const change = (values: Partial<EditedForm>) =>
    editor.change(text('forms:steps.after', 'Change what follows'), values)
  const { success_message, redirect_url, create_contact, default_source, default_status } = form
  const statuses = useStateOptions(contactStatuses)
  // A blank address is fine, as the redirect is optional. A wrong one is still written to the form
  // while typing; this only decides whether the problem is shown.
  const isWrong = redirect_url.trim() !== '' && !safeWebAddress(redirect_url)
  // Source and status are visible only while contacts are created, but switching that off does not
  // clear them. A status that contactStatus does not recognise is displayed as 'new', and the form
  // keeps its old value until somebody chooses another.
  return (
    <div className="grid min-h-0 content-start gap-4 overflow-y-auto px-4 pb-4">
      <Textarea
        {...editor.typing}
        label={t('successMessage', 'Thanks')}
        placeholder={t('thanks', 'Thank you. We have received your answers and will be in touch.')}
        value={success_message}
        onChange={(words) => change({ success_message: words })}
      />
      <TextField
        {...editor.typing}
        type="url"
        label={t('redirect', 'Then open this page')}
        help={t('redirectHelp', 'The address of a page. If you leave it empty, the thanks stay')}
        problem={isWrong ? t('noAddress', 'Enter the address of a website') : undefined}
        value={redirect_url}
        onChange={(address) => change({ redirect_url: address })}
      />
      <Switch
        label={t('createContact', 'Add the sender to contacts')}
        help={t('createContactHelp', 'Contacts you already have stay as they are')}
        value={create_contact}
        onChange={(isOn) => change({ create_contact: isOn })}
      />
      {create_contact && (
        <>
          <TextField
            {...editor.typing}
            label={t('source', 'Their source')}
            placeholder={t('sourceExample', 'Form')}
            value={default_source}
            onChange={(source) => change({ default_source: source })}
          />
          <Select
            label={t('leadStatus', 'Their lead status')}
            options={statuses}
            value={contactStatus(default_status) ?? 'new'}
            onChange={(status) => change({ default_status: status })}
          />
        </>
      )}
      <Recipients change={change} />
    </div>
  )
}

function Recipients({ change }: { change: (values: Partial<EditedForm>) => void }) {
  const { t } = useTranslation('forms')
  const { content } = useFormEditor()
  const { notification_recipients: recipients } = useObservable(content)
  // The text being typed stays out of the form until it passes as an email address.
  const [typed, setTyped] = useState('')
  // Remembers that the last attempt to add failed. The message also checks the current text, so it
  // vanishes as soon as the address is complete, without a second Enter.
  const [isWrong, setWrong] = useState(false)
  const add = () => {
    const value = typed.trim()
    setWrong(!isEmail(value))
    // The typed text stays in the field, so that it can be corrected.
    if (!isEmail(value)) return
    // Capitals make no difference here: an address typed once as INFO and once as info counts as
    // the same. Only recipients of type 'custom' are compared.
    const isThere = recipients.some((one) => one.type === 'custom' && one.value.toLowerCase() === value.toLowerCase())
    // A new array is handed over and the current one left as it is. An address already in the list
    // adds nothing, yet the field is cleared as after a success.
    if (!isThere) change({ notification_recipients: [...recipients, { type: 'custom', value }] })
    setTyped('')
  }
  // Leaving the field adds a finished address too, so it is not lost without Enter; an unfinished
  // one stays without a complaint. Removing compares the recipient objects themselves, so exactly
  // the clicked entry goes.
  return (
    <div>
      <TextField
        type="email"
        label={t('recipients', 'Who gets an email with the answers')}
        help={t('recipientsHelp', 'Type an address and press Enter')}
        value={typed}
        onChange={setTyped}
        problem={
          isWrong && !isEmail(typed.trim()) ? t('forms.invalidEmail', 'Please enter a valid email address') : undefined
        }
        onBlur={() => isEmail(typed) && add()}
        onKeyDown={(event) => {
          if (event.key !== 'Enter') return
          // Keeps Enter from its usual effect in a field, which would submit a surrounding form.
          event.preventDefault()
          add()
        }}
      />
      <ul className="mt-2">
        {recipients.map((recipient) => (
          <li key={recipient.value} className="flex h-8 items-center gap-2 text-sm">
            <bdi className="min-w-0 flex-1 truncate">{recipient.value}</bdi>
            <IconButton
              size="sm"
              icon={X}
              label={t('removeRecipient', 'Remove {{address}}', { address: recipient.value })}
              onClick={() => change({ notification_recipients: recipients.filter((one) => one !== recipient) })}
            />
          </li>
        ))}
      </ul>
    </div>
  )
}
