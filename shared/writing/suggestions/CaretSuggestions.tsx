import { type ReactNode, useEffect, useEffectEvent, useId, useState } from 'react'
import { OptionList, optionId } from '~/shared/ui/OptionList'
import type { Option } from '~/shared/ui/options'
import { nextOption, searchOptions } from '~/shared/ui/optionSearch'
import { PopoverAt } from '~/shared/ui/PopoverAt'
import { findTypedSign, textBeforeCaret, type TypedSign } from './typedSign'

/** What is offered after a sign: people after "@". A function looks for itself, in an order of its own. */
export type SuggestionSource = { sign: string; label: string; options: Option[] | ((query: string) => Option[]) }

type Props = {
  /** In which the text is written, whatever keeps it. */
  field: HTMLElement | null
  sources: SuggestionSource[]
  /** Puts the choice in the place of the last `length` letters before the caret. */
  onChoose: (option: Option, sign: string, length: number) => void
}

const most = 50

/** The list that opens at the caret while a name is typed. The focus stays in the text. */
export function CaretSuggestions({ field, sources, onChoose }: Props): ReactNode {
  const listId = useId()
  const [typed, setTyped] = useState<TypedSign & { place: DOMRect }>()
  /** The word for which the person has closed the list. */
  const [dismissed, setDismissed] = useState<string>()
  const [wanted, setWanted] = useState(0)
  const source = sources.find(({ sign }) => sign === typed?.sign)
  const search = (from: SuggestionSource['options'], query: string) =>
    Array.isArray(from) ? searchOptions(from, query) : from(query)
  const options = source && typed ? search(source.options, typed.query).slice(0, most) : []
  const isOpen = options.length > 0 && dismissed !== typed?.sign
  const active = options[wanted]?.disabled === false || options[wanted] ? wanted : 0

  const follow = useEffectEvent(() => {
    const before = field && document.activeElement === field ? textBeforeCaret(field) : undefined
    const found =
      before === undefined
        ? undefined
        : findTypedSign(
            before,
            sources.map(({ sign }) => sign),
          )
    if (found?.sign === typed?.sign && found?.query === typed?.query) return
    const place = found && getSelection()?.getRangeAt(0).getBoundingClientRect()
    setTyped(found && place && { ...found, place })
    setWanted(0)
    if (!found) setDismissed(undefined)
  })
  const choose = (option: Option | undefined) => {
    if (option && typed) onChoose(option, typed.sign, typed.sign.length + typed.query.length)
    setTyped(undefined)
  }
  const press = useEffectEvent((event: KeyboardEvent) => {
    if (!isOpen || event.isComposing) return
    const step = { ArrowDown: 1 as const, ArrowUp: -1 as const }[event.key]
    if (step) setWanted(nextOption(options, active, step))
    else if (event.key === 'Enter' || event.key === 'Tab') choose(options[active])
    else if (event.key === 'Escape') setDismissed(typed?.sign)
    else return
    event.preventDefault()
    event.stopImmediatePropagation()
  })
  useEffect(() => {
    if (!field) return undefined
    const listening = new AbortController()
    const { signal } = listening
    document.addEventListener('selectionchange', follow, { signal })
    field.addEventListener('blur', follow, { signal })
    // Before whatever else listens to the keys of this field.
    field.addEventListener('keydown', press, { signal, capture: true })
    return () => listening.abort()
  }, [field])
  useEffect(() => {
    if (!field || !isOpen) return undefined
    field.setAttribute('aria-controls', listId)
    field.setAttribute('aria-activedescendant', optionId(listId, active))
    return () => {
      field.removeAttribute('aria-controls')
      field.removeAttribute('aria-activedescendant')
    }
  }, [field, isOpen, listId, active])

  if (!isOpen || !typed || !source) return null
  return (
    <PopoverAt place={typed.place} align="start" isList>
      <OptionList
        id={listId}
        label={source.label}
        options={options}
        active={active}
        onActive={setWanted}
        isChosen={() => false}
        onChoose={choose}
      />
    </PopoverAt>
  )
}
