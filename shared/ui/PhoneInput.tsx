import { type ComponentProps, type FocusEvent, useLayoutEffect, useRef, useState } from 'react'
import { phoneCountry } from '~/packages/core/contactCards/phoneNumbers'
import { countryCode as codeOfCountry } from '~/packages/core/countries'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { shapePhone } from '~/packages/core/phones/shapePhone'
import { TextField } from './TextField'

type Props = Omit<ComponentProps<typeof TextField>, 'type' | 'prefix'> & {
  /** The country of the number by its code or name, unless it says another one itself. */
  countryCode?: string | null
}

const digitsIn = (text: string) => text.replaceAll(/\D/g, '').length

/** A phone number, which takes the shape of its country while somebody types. */
export function PhoneInput({ value, onChange, countryCode, placeholder, onFocus, onBlur, ...field }: Props) {
  const code = (countryCode && codeOfCountry(countryCode)) || ''
  const country = phoneCountry(code)
  const begun = country ? `${country.prefix} ` : ''
  const stored = (text: string) => (text.trim() === '+' || begun.startsWith(text.trim()) ? '' : text)
  /** The prefix alone is no number: it stands in the field only while somebody is there. */
  const [typed, setTyped] = useState<string>()
  const shown = typed !== undefined && stored(typed) === value ? typed : value
  const input = useRef<HTMLInputElement | null>(null)
  /** So many digits stand behind the caret. */
  const behind = useRef<number | undefined>(undefined)
  useLayoutEffect(() => {
    if (behind.current === undefined || !input.current) return
    let at = shown.length
    for (let left = behind.current; left > 0 && at > 0; at--) if (/\d/.test(shown.charAt(at - 1))) left--
    behind.current = undefined
    input.current.setSelectionRange(at, at)
  })
  const type = (text: string) => {
    const shape = shapePhone(text, code)
    // Whoever deletes a sign between two groups goes on to the digit before it.
    const isShorter = text.length < shown.length && digitsIn(text) === digitsIn(shown)
    behind.current = isShorter ? undefined : digitsIn(text.slice(input.current?.selectionStart ?? text.length))
    const next = isShorter ? text : shape
    setTyped(next)
    onChange(stored(next))
  }
  const enter = (event: FocusEvent<HTMLInputElement>) => {
    input.current = event.currentTarget
    onFocus?.(event)
    if (value || !begun) return
    setTyped(begun)
    requestAnimationFrame(() => input.current?.value === begun && input.current.select())
  }
  return (
    <TextField
      {...field}
      type="tel"
      value={shown}
      onChange={type}
      onFocus={enter}
      onBlur={(event) => {
        setTyped(undefined)
        onBlur?.(event)
      }}
      placeholder={
        placeholder ?? (country && formatPhoneForDisplay(country.prefix + '234567890123'.slice(0, country.shortest)))
      }
    />
  )
}
