import { useEffect, useRef, useState } from 'react'

const isLost = (place: Element) => document.activeElement?.contains(place) ?? true

const wordsOf = (button: Element | null) => button?.getAttribute('aria-label') ?? button?.textContent

/** For a form that opens in the place of a button: it takes the button's focus, and gives it back when it closes. */
export function useFocusInPlace<Place extends HTMLElement>() {
  const place = useRef<Place>(null)
  const [pressed] = useState(() => wordsOf(document.activeElement))
  useEffect(() => {
    const around = place.current?.parentElement
    if (!place.current || !around) return
    if (isLost(place.current)) focusFirst(place.current)
    return () => {
      if (!isLost(around)) return
      const buttons = [...around.querySelectorAll('button')]
      const opener = buttons.find((button) => wordsOf(button) === pressed) ?? buttons[0]
      opener?.focus()
    }
  }, [pressed])
  return place
}

export function focusFirst(place: Element | null | undefined) {
  place?.querySelector<HTMLElement>('input, textarea, select, [contenteditable="true"]')?.focus()
}
