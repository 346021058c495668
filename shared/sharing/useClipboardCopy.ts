import { useEffect, useRef, useState } from 'react'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'

/** Copies a link that stands in a field. Where the browser refuses, the field is selected for copying by hand. */
export function useClipboardCopy() {
  const inputRef = useRef<HTMLInputElement>(null)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const [copied, setCopied] = useState(false)
  const [fallback, setFallback] = useState(false)
  useEffect(() => () => clearTimeout(timer.current), [])

  async function copy(text: string): Promise<boolean> {
    clearTimeout(timer.current)
    const isDone = await copyTextToClipboard(text, inputRef.current)
    setCopied(isDone)
    setFallback(!isDone)
    if (isDone) timer.current = setTimeout(() => setCopied(false), 2000)
    return isDone
  }
  return { copy, copied, fallback, inputRef }
}
