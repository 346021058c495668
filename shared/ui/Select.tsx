import { ChevronDown } from 'lucide-react'
import { useId, useRef, useState, type KeyboardEvent } from 'react'
import { inLine } from '~/packages/core/languages/inLine'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from './classes'
import { fieldBox, type FieldSize } from './fieldBox'
import { FieldPopover } from './FieldPopover'
import { FormField, type FieldWords } from './FormField'
import { OptionList, optionId } from './OptionList'
import { OptionMark } from './OptionMark'
import type { Option } from './options'
import { nextOption, optionStartingWith } from './optionSearch'

type Props<Value extends string> = FieldWords & {
  options: Option<Value>[]
  value: Value | null | undefined
  onChange: (value: Value) => void
  /** Told of each option that the arrow keys or the pointer reach, for editors that show it at once, and of none at the end. */
  onTry?: (value: Value | undefined) => void
  /** Shown while nothing is chosen. */
  placeholder?: string
  size?: FieldSize
  /** The quiet form of inspectors. */
  inset?: boolean
  disabled?: boolean
}

/** One of a list that everyone knows. Where people search, use `Combobox`. */
export function Select<Value extends string>({
  options,
  value,
  onChange,
  onTry,
  placeholder,
  size,
  inset,
  disabled,
  ...words
}: Props<Value>) {
  const { t } = useTranslation('common')
  const listId = useId()
  const typed = useRef({ text: '', at: 0 })
  const [isOpen, setOpen] = useState(false)
  const [active, setActive] = useState(-1)
  const chosen = options.find((option) => option.value === value)

  const activate = (index: number) => {
    setActive(index)
    if (isOpen && index !== active) onTry?.(options[index]?.value)
  }
  const open = () => {
    setActive(chosen ? options.indexOf(chosen) : nextOption(options, -1, 1))
    setOpen(true)
  }
  const close = () => {
    if (isOpen) onTry?.(undefined)
    setOpen(false)
  }
  const choose = (option: Option<Value> | undefined) => {
    close()
    if (option && !option.disabled && option.value !== value) onChange(option.value)
  }
  const findTyped = (letter: string, time: number) => {
    const { text, at } = typed.current
    typed.current = { text: time - at < 700 ? text + letter : letter, at: time }
    const from = isOpen || !chosen ? active : options.indexOf(chosen)
    const found = optionStartingWith(options, typed.current.text, from)
    if (found !== -1) activate(found)
    setOpen(true)
  }

  const press = (event: KeyboardEvent) => {
    const isSearching = event.timeStamp - typed.current.at < 700 && typed.current.text !== ''
    const isLetter = event.key.length === 1 && (event.key !== ' ' || isSearching)
    if (event.ctrlKey || event.metaKey || event.altKey) return
    if (isLetter) findTyped(event.key, event.timeStamp)
    else if (!isOpen && ['ArrowDown', 'ArrowUp', 'Enter', ' '].includes(event.key)) open()
    else if (!isOpen) return
    else if (event.key === 'ArrowDown') activate(nextOption(options, active, 1))
    else if (event.key === 'ArrowUp') activate(nextOption(options, active, -1))
    else if (event.key === 'Home') activate(nextOption(options, -1, 1))
    else if (event.key === 'End') activate(nextOption(options, 0, -1))
    else if (event.key === 'Enter' || event.key === ' ') choose(options[active])
    else if (event.key === 'Tab') return choose(options[active])
    else return
    event.preventDefault()
  }

  return (
    <FormField {...words}>
      {(control) => (
        <FieldPopover
          isOpen={isOpen}
          onClose={close}
          field={
            <button
              {...control}
              type="button"
              role="combobox"
              aria-expanded={isOpen}
              aria-haspopup="listbox"
              aria-controls={isOpen ? listId : undefined}
              aria-activedescendant={isOpen && active !== -1 ? optionId(listId, active) : undefined}
              disabled={disabled}
              onClick={() => (isOpen ? close() : open())}
              onBlur={close}
              onKeyDown={press}
              className={classes(fieldBox(size, inset), 'w-full text-start disabled:opacity-50')}
            >
              {chosen && <OptionMark option={chosen} />}
              <span className={classes('min-w-0 flex-1 truncate', !chosen && 'text-subtle-foreground')}>
                {chosen ? inLine(chosen.label) : (placeholder ?? t('choose', 'Choose'))}
              </span>
              <ChevronDown size={14} className="shrink-0 text-subtle-foreground" aria-hidden />
            </button>
          }
        >
          <OptionList
            id={listId}
            label={words.label}
            options={options}
            active={active}
            onActive={activate}
            isChosen={(option) => option === chosen}
            onChoose={choose}
          />
        </FieldPopover>
      )}
    </FormField>
  )
}
