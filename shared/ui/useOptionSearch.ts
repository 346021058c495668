import { Plus } from 'lucide-react'
import { useId, useState, type KeyboardEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { optionId } from './OptionList'
import type { Option } from './options'
import { hasOption, nextOption, searchOptions } from './optionSearch'

/** No value of a record begins with this sign. */
const createValue = '\u0000create'

/** What everything offers that is searched by typing. */
export type SearchRules = {
  options: Option[]
  /** Adds an entry "Create …" for a name that the options do not hold. */
  onCreate?: (name: string) => void
  /** The options are searched elsewhere and already fit the text. Called when the list opens, and while typing. */
  onSearch?: (text: string) => void
  /** Options are on their way. */
  isSearching?: boolean
  hasFailed?: boolean
}

type Options = SearchRules & {
  /** The value that is chosen already: highlighted when the list opens. */
  current?: string
  onChoose: (option: Option) => void
  /** Where several are chosen, the list stays open. */
  staysOpen?: boolean
}

/** Typing, highlighting and choosing, while the focus stays in the field. */
export function useOptionSearch({ options, current, onCreate, onSearch, onChoose, staysOpen }: Options) {
  const { t } = useTranslation('common')
  const listId = useId()
  /** Undefined while nothing is being typed. */
  const [text, setText] = useState<string>()
  const [isOpen, setOpen] = useState(false)
  const [wanted, setWanted] = useState(0)

  const name = text?.trim() ?? ''
  const found = onSearch ? options : searchOptions(options, name)
  const create: Option | undefined =
    onCreate && name && !hasOption(options, name)
      ? { value: createValue, label: t('createNamed', 'Create “{{name}}”', { name }), icon: Plus }
      : undefined
  const rows = create ? [...found, create] : found
  const active = rows[wanted] && !rows[wanted].disabled ? wanted : nextOption(rows, -1, 1)

  const search = (next: string | undefined) => {
    setText(next)
    setWanted(next ? 0 : options.findIndex((option) => option.value === current))
    setOpen(true)
    onSearch?.(next ?? '')
  }
  const close = () => {
    setOpen(false)
    setText(undefined)
  }
  const choose = (option: Option | undefined) => {
    if (!option || option.disabled) return
    if (option === create) onCreate?.(name)
    else onChoose(option)
    if (!staysOpen) close()
    else if (name) search(undefined)
  }

  const press = (event: KeyboardEvent) => {
    const direction = { ArrowDown: 1 as const, ArrowUp: -1 as const }[event.key]
    if (direction) {
      if (isOpen) setWanted(nextOption(rows, active, direction))
      else search(text)
    } else if (isOpen && event.key === 'Enter') choose(rows[active])
    else {
      // Whoever types a name and goes on to the next field means the highlighted one, but does not ask for a new record.
      if (event.key === 'Tab' && name && rows[active] !== create) choose(rows[active])
      return
    }
    event.preventDefault()
  }

  return {
    listId,
    rows,
    active,
    setActive: setWanted,
    text,
    isOpen,
    close,
    choose,
    input: {
      role: 'combobox',
      autoComplete: 'off',
      'aria-autocomplete': 'list' as const,
      'aria-expanded': isOpen,
      'aria-controls': isOpen ? listId : undefined,
      'aria-activedescendant': isOpen && active !== -1 ? optionId(listId, active) : undefined,
      onKeyDown: press,
      onClick: () => {
        if (!isOpen) search(text)
      },
      onChange: search,
    },
  }
}
