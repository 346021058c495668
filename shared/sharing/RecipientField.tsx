import { useId, useState, type KeyboardEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmail } from '~/packages/core/people/isEmail'
import { readAddresses } from '~/packages/core/people/readAddresses'
import { FieldPopover } from '~/shared/ui/FieldPopover'
import { FormField } from '~/shared/ui/FormField'
import { OptionList, optionId } from '~/shared/ui/OptionList'
import type { Option } from '~/shared/ui/options'
import { nextOption, searchOptions } from '~/shared/ui/optionSearch'
import { TagsBox } from '~/shared/ui/TagsBox'
import { memberRecipient, recipientKey, type Recipient, type ShareMember } from './recipients'

export type ShareGroup = { id: string; name: string; memberCount: number }

const optionOf = (recipient: Recipient): Option => {
  const value = recipientKey(recipient)
  if (recipient.kind === 'email') return { value, label: recipient.email, face: {} }
  if (recipient.kind === 'group') return { value, label: recipient.name, face: { shape: 'square' } }
  return { value, label: recipient.displayName, note: recipient.email, face: { url: recipient.avatarUrl } }
}

type Props = {
  recipients: Recipient[]
  onChange: (recipients: Recipient[]) => void
  /** What is being typed. It stays when the field is left, and counts as an address when it is sent. */
  text: string
  onText: (text: string) => void
  /** Takes the typed addresses, or those in a pasted text. What is refused stays in the field. */
  onAddress: (text?: string) => void
  members: ShareMember[]
  groups: ShareGroup[]
  problem?: string
}

/** People, groups and addresses, found or typed. */
export function RecipientField(props: Props) {
  const { recipients, onChange, text, onText, onAddress, members, groups, problem } = props
  const { t } = useTranslation('common')
  const listId = useId()
  const [isOpen, setOpen] = useState(false)
  const [wanted, setWanted] = useState(0)
  const chosen = new Set(recipients.map(recipientKey))
  const known: Recipient[] = [
    ...groups.map(({ id, name }): Recipient => ({ kind: 'group', groupId: id, name })),
    ...members.map(memberRecipient),
  ].filter((recipient) => !chosen.has(recipientKey(recipient)))
  const typed = text.trim()
  const found = searchOptions(known.map(optionOf), text)
  const invites = isEmail(typed) && found.length === 0
  const rows = invites
    ? [{ value: typed, label: t('projects.inviteByEmail', 'Invite "{{email}}"', { email: typed }), face: {} }]
    : found
  const active = rows[wanted] ? wanted : rows.length > 0 ? 0 : -1

  const choose = (option: Option | undefined) => {
    if (invites) {
      onAddress()
      setOpen(false)
      return
    }
    const recipient = known.find((one) => recipientKey(one) === option?.value)
    if (!recipient) return
    onChange([...recipients, recipient])
    onText('')
    setWanted(0)
    setOpen(false)
  }
  const press = (event: KeyboardEvent) => {
    const direction = { ArrowDown: 1 as const, ArrowUp: -1 as const }[event.key]
    if (direction) setWanted(nextOption(rows, active, direction))
    else if (event.key === 'Escape' && isOpen) setOpen(false)
    else if (['Enter', ',', ';', 'Tab'].includes(event.key) && text.trim()) {
      if (isOpen && rows[active]) choose(rows[active])
      else onAddress()
      setOpen(false)
    } else return
    if (direction) setOpen(true)
    event.stopPropagation()
    event.preventDefault()
  }

  const combobox = {
    role: 'combobox',
    autoComplete: 'off',
    'aria-autocomplete': 'list' as const,
    'aria-expanded': isOpen,
    'aria-controls': isOpen ? listId : undefined,
    'aria-activedescendant': isOpen && active !== -1 ? optionId(listId, active) : undefined,
  }
  const label = t('sharing.invite', 'Invite people, groups or addresses')
  return (
    <FormField label={label} hideLabel problem={problem}>
      {(control) => (
        <FieldPopover
          isOpen={isOpen && (rows.length > 0 || typed !== '')}
          onClose={() => setOpen(false)}
          field={
            <TagsBox
              {...control}
              {...combobox}
              tags={recipients.map(optionOf)}
              onRemove={(tag) => onChange(recipients.filter((recipient) => recipientKey(recipient) !== tag.value))}
              value={text}
              onChange={(typed) => {
                onText(typed)
                setWanted(0)
                // Of an emptied field the list would cover the button below.
                setOpen(typed !== '')
              }}
              onClick={() => setOpen(true)}
              onBlur={() => setOpen(false)}
              onKeyDown={press}
              onPaste={(event) => {
                const pasted = event.clipboardData.getData('text')
                if (readAddresses(pasted).emails.length === 0) return
                event.preventDefault()
                onAddress(`${text} ${pasted}`)
                setOpen(false)
              }}
              placeholder={
                members.length + groups.length > 0
                  ? t('sharing.invitePlaceholder', 'Search members or enter email…')
                  : t('sharing.addressPlaceholder', 'Enter email address…')
              }
            />
          }
        >
          {rows.length > 0 ? (
            <OptionList
              id={listId}
              label={label}
              options={rows}
              active={active}
              onActive={setWanted}
              isChosen={() => false}
              onChoose={choose}
            />
          ) : (
            <output className="block px-2 py-1.5 text-muted-foreground">
              {t('projects.noMembersFound', 'No matching members. Type a full email to invite.')}
            </output>
          )}
        </FieldPopover>
      )}
    </FormField>
  )
}
