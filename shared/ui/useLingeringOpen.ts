import { useEffect, useRef, useState } from 'react'

type Props = { defaultOpen?: boolean; onOpenChange?: (isOpen: boolean) => void }

const minimumOpenTime = 1500

/** Keeps a tooltip long enough to be read where a finger covers it or lifts at once. */
export function useLingeringOpen({ defaultOpen = false, onOpenChange }: Props) {
  const [isOpen, setOpen] = useState(defaultOpen)
  const openedAt = useRef(0)
  const pendingClose = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(pendingClose.current), [])

  const change = (next: boolean) => {
    setOpen(next)
    onOpenChange?.(next)
  }
  const request = (next: boolean) => {
    clearTimeout(pendingClose.current)
    if (next) openedAt.current = Date.now()
    const rest = next ? 0 : openedAt.current + minimumOpenTime - Date.now()
    if (rest > 0) pendingClose.current = setTimeout(() => change(false), rest)
    else change(next)
  }
  return [isOpen, request] as const
}
