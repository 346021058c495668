/*
 * Shows a grid of digit buttons and listens to the keyboard of the window at the same time,
 * sending both to `onKey` as the same strings. It keeps no text itself: whoever renders it decides
 * what a key does to the typed value. The keyboard counts for as long as the keypad is mounted.
 */
import { Delete } from 'lucide-react'
import { useEffect, useEffectEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { isTyping } from '~/shared/ui/useShortcut'

type Props = {
  /** A digit, the decimal sign as ".", or "Backspace". */
  onKey: (key: string) => void
  /** Written as the person's language does; none for a PIN. */
  decimalSign?: string
  /**
   * Changes just the height of the keys.
   */
  size?: 'md' | 'lg'
}

/**
 * Zero is missing because it stands in the last row, between the decimal sign and delete.
 */
const digits = ['1', '2', '3', '4', '5', '6', '7', '8', '9']

/** Digits for the thumb. Those of the keyboard do the same. */
export function Keypad({ onKey, decimalSign, size = 'lg' }: Props) {
  const { t } = useTranslation('retail')
  // An effect event reads the latest `onKey` and `decimalSign`, so the listener can be added once
  // and still not work with old props.
  const press = useEffectEvent((event: KeyboardEvent) => {
    // Keys meant for a text field or a shortcut such as Ctrl+1 must not change the amount.
    if (isTyping(event.target) || event.metaKey || event.ctrlKey || event.altKey) return
    // Either decimal key counts, whatever the language: "," becomes ".", the one form that `onKey`
    // knows.
    const key = event.key === ',' ? '.' : event.key
    // Without a decimal sign "." is dropped here, just as its button is left out below.
    if (!/^(\d|Backspace)$/.test(key) && !(key === '.' && decimalSign)) return
    // Comes after the checks, so keys that the pad doesn't use, such as Tab, keep their usual
    // effect.
    event.preventDefault()
    onKey(key)
  })
  useEffect(() => {
    window.addEventListener('keydown', press)
    return () => window.removeEventListener('keydown', press)
  }, [])
  const look = classes(
    'touch-active tnum flex items-center justify-center rounded-md bg-card text-xl font-medium shadow-xs ring-1 ring-border',
    size === 'lg' ? 'h-20 short:h-14 max-md:h-12' : 'h-16 short:h-12',
  )
  return (
    <div dir="ltr" data-keypad className="grid grid-cols-3 gap-2">
      {digits.map((digit) => (
        <button key={digit} type="button" onClick={() => onKey(digit)} className={look}>
          {digit}
        </button>
      ))}
      {decimalSign ? (
        <button type="button" onClick={() => onKey('.')} className={look}>
          {decimalSign}
        </button>
      ) : (
        <span />
      )}
      <button type="button" onClick={() => onKey('0')} className={look}>
        0
      </button>
      <button
        type="button"
        aria-label={t('deleteDigit', 'Delete digit')}
        onClick={() => onKey('Backspace')}
        className={look}
      >
        <Delete size={20} aria-hidden />
      </button>
    </div>
  )
}
