import { useState } from 'react'

type Options<Value> = {
  value: Value | null
  onChange: (value: Value | null) => void
  /** Undefined for a text that is no such value. */
  read: (text: string) => Value | undefined
  write: (value: Value) => string
}

type Typed<Value> = { text: string; value: Value | null; isLeft: boolean }

/**
 * For values that are typed as text: numbers, days, times, colours. The text stays as it is typed and takes its tidy
 * form when the field is left. A text that cannot be read counts as no value and stays, marked as wrong.
 */
export function useTyped<Value extends string | number>({ value, onChange, read, write }: Options<Value>) {
  const [typed, setTyped] = useState<Typed<Value>>()
  const current = typed?.value === value ? typed : undefined
  const isUnreadable = current !== undefined && current.text.trim() !== '' && current.value === null

  return {
    text: current ? current.text : value === null ? '' : write(value),
    isUnreadable,
    /** Only told once the field is left: half a number is no mistake. */
    isWrong: isUnreadable && current.isLeft,
    type(text: string) {
      const next = text.trim() ? (read(text) ?? null) : null
      setTyped({ text, value: next, isLeft: false })
      if (next !== value) onChange(next)
    },
    leave: () => setTyped(isUnreadable ? { ...current, isLeft: true } : undefined),
  }
}
