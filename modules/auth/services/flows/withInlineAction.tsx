import type { ReactNode } from 'react'

/** Makes the first occurrence of a phrase in a sentence something to press. */
export function withInlineAction(text: string, phrase: string, action?: () => void): ReactNode {
  const start = action && phrase ? text.indexOf(phrase) : -1
  if (start === -1) return text
  return (
    <>
      {text.slice(0, start)}
      <button type="button" onClick={action} className="rounded-xs text-primary-text underline underline-offset-2">
        {phrase}
      </button>
      {text.slice(start + phrase.length)}
    </>
  )
}
