import { useId, useState, type KeyboardEvent, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FieldPopover } from '~/shared/ui/FieldPopover'
import { OptionList, optionId } from '~/shared/ui/OptionList'
import type { Option } from '~/shared/ui/options'
import { nextOption, searchOptions } from '~/shared/ui/optionSearch'
import { TagsBox } from '~/shared/ui/TagsBox'
import { joinAddresses, readAddresses, type MailContact } from './composedMail'

const optionOf = ({ email, name, url }: MailContact): Option => ({
  value: email,
  label: name,
  note: email,
  face: { url },
})

type Props = {
  label: string
  addresses: string[]
  onChange: (addresses: string[]) => void
  /** What is being typed. What is no address stays, and is pointed out when the mail is sent. */
  text: string
  onText: (text: string) => void
  contacts: MailContact[]
  onSearch?: (text: string) => void
  problem?: string
  autoFocus?: boolean
  /** At the end of the row. */
  children?: ReactNode
}

/** To whom a mail goes: found by name among people, or typed. */
export function AddressRow(props: Props) {
  const { label, addresses, onChange, text, onText, contacts, onSearch, problem, autoFocus, children } = props
  const { t } = useTranslation('writing')
  const id = useId()
  const [isOpen, setOpen] = useState(false)
  const [wanted, setWanted] = useState(0)
  const taken = new Set(addresses.map((address) => address.toLowerCase()))
  const free = contacts.filter(({ email }) => !taken.has(email.toLowerCase()))
  const rows = text.trim() ? searchOptions(free.map(optionOf), text).slice(0, 8) : []
  const active = rows[wanted] ? wanted : rows.length - 1

  const add = (added: string[], rest = '') => {
    if (added.length > 0) onChange(joinAddresses(addresses, added))
    onText(rest)
    setWanted(0)
    setOpen(rest !== '')
  }
  const take = (typed: string) => {
    const { addresses: found, rest } = readAddresses(typed)
    add(found, rest)
  }
  const type = (typed: string) => {
    if (/[,;\n]/.test(typed)) return take(typed)
    onText(typed)
    setWanted(0)
    setOpen(true)
    onSearch?.(typed.trim())
  }
  const press = (event: KeyboardEvent) => {
    const direction = { ArrowDown: 1 as const, ArrowUp: -1 as const }[event.key]
    const isDone = event.key === 'Enter' || event.key === 'Tab'
    if (direction && isOpen) setWanted(nextOption(rows, active, direction))
    else if (event.key === 'Escape' && isOpen && rows.length > 0) setOpen(false)
    else if (isDone && text.trim()) {
      const chosen = isOpen ? rows[active] : undefined
      if (readAddresses(text).addresses.length > 0 || !chosen) take(text)
      else add([chosen.value])
      // The key goes on to the next field where the text is done.
      if (event.key === 'Tab') return
    } else return
    event.preventDefault()
    event.stopPropagation()
  }
  const combobox = {
    role: 'combobox',
    'aria-autocomplete': 'list' as const,
    'aria-expanded': isOpen && rows.length > 0,
    'aria-controls': isOpen ? `${id}-list` : undefined,
    'aria-activedescendant': isOpen && rows[active] ? optionId(`${id}-list`, active) : undefined,
  }
  const nameOf = (email: string) => contacts.find((contact) => contact.email.toLowerCase() === email.toLowerCase())
  const tags = addresses.map((email) => ({ ...optionOf(nameOf(email) ?? { email, name: email }), value: email }))
  return (
    <div className="border-b px-4 py-1">
      <div className="flex min-h-8 items-center gap-2">
        <label htmlFor={id} className="w-14 shrink-0 text-sm text-muted-foreground">
          {label}
        </label>
        <div className="min-w-0 flex-1">
          <FieldPopover
            isOpen={isOpen && rows.length > 0}
            onClose={() => setOpen(false)}
            field={
              <TagsBox
                isPlain
                id={id}
                // oxlint-disable-next-line jsx-a11y/no-autofocus -- the person has just asked for this field
                autoFocus={autoFocus}
                type="text"
                inputMode="email"
                autoCapitalize="none"
                autoComplete="off"
                {...combobox}
                aria-invalid={problem ? true : undefined}
                aria-describedby={problem ? `${id}-problem` : undefined}
                tags={tags}
                onRemove={(tag) => onChange(addresses.filter((address) => address !== tag.value))}
                value={text}
                onChange={type}
                onPaste={(event) => {
                  const pasted = event.clipboardData.getData('text')
                  if (readAddresses(pasted).addresses.length === 0) return
                  event.preventDefault()
                  take(text + pasted)
                }}
                onKeyDown={press}
                onBlur={() => {
                  setOpen(false)
                  if (readAddresses(text).addresses.length > 0) take(text)
                }}
              />
            }
          >
            <OptionList
              id={`${id}-list`}
              label={t('composer.people', 'People')}
              options={rows}
              active={active}
              onActive={setWanted}
              isChosen={() => false}
              onChoose={(option) => add([option.value])}
            />
          </FieldPopover>
        </div>
        {children}
      </div>
      {problem && (
        <p id={`${id}-problem`} role="alert" className="ps-16 pb-1 text-xs text-red-text">
          {problem}
        </p>
      )}
    </div>
  )
}
