import { useState, type ComponentProps, type ReactNode } from 'react'
import { classes } from '~/shared/ui/classes'

type Props = {
  label: string
  /** What stands in the field when it opens. */
  text: string
  type?: ComponentProps<'input'>['type']
  inputMode?: ComponentProps<'input'>['inputMode']
  isEnd?: boolean
  /** Told of what was typed, once Enter or leaving ends it. */
  onCommit: (text: string) => void
  children: ReactNode
}

export const cellFace =
  'ring-inset-focus flex h-full w-full min-w-0 items-center gap-1 overflow-hidden px-3 text-start outline-offset-0'

/** A cell that turns into a field. A click or Enter opens it, a letter begins it anew, and Escape puts the old value back. */
export function TypedCell({ label, text, type = 'text', inputMode, isEnd, onCommit, children }: Props) {
  const [typed, setTyped] = useState<string>()
  const [isFocusWanted, wantFocus] = useState(false)
  if (typed === undefined)
    return (
      <button
        type="button"
        data-cell
        ref={(button) => {
          if (button && isFocusWanted) button.focus()
        }}
        aria-label={label}
        onBlur={() => wantFocus(false)}
        onClick={() => setTyped(text)}
        onKeyDown={(event) => {
          const isLetter =
            event.key.length === 1 && event.key !== ' ' && !event.metaKey && !event.ctrlKey && !event.altKey
          if (!isLetter || type === 'date') return
          event.preventDefault()
          setTyped(event.key)
        }}
        className={classes(cellFace, isEnd && 'justify-end in-data-beside:justify-start')}
      >
        {children}
      </button>
    )
  const close = (isKept: boolean) => {
    setTyped(undefined)
    if (isKept) onCommit(typed)
  }
  return (
    <input
      // oxlint-disable-next-line jsx-a11y/no-autofocus -- it stands where somebody has just clicked
      autoFocus
      data-escapes
      type={type}
      inputMode={inputMode}
      aria-label={label}
      value={typed}
      onChange={(event) => setTyped(event.target.value)}
      onFocus={({ target }) => {
        // A letter that began it anew stands before the caret.
        if (type !== 'date') target.setSelectionRange(typed === text ? 0 : typed.length, typed.length)
      }}
      onBlur={() => close(true)}
      onKeyDown={(event) => {
        if (event.nativeEvent.isComposing || (event.key !== 'Enter' && event.key !== 'Escape')) return
        event.preventDefault()
        if (event.key === 'Escape') event.stopPropagation()
        wantFocus(true)
        close(event.key === 'Enter')
      }}
      className={classes(
        'h-full w-full min-w-0 bg-card px-3 outline-2 -outline-offset-2 outline-primary',
        isEnd && 'text-end in-data-beside:text-start',
      )}
    />
  )
}
