import { ArrowUp, Square } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { tabText } from '~/packages/db/textStore'
import { IconButton } from '~/shared/ui/IconButton'
import { Textarea } from '~/shared/ui/Textarea'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'

type Props = {
  label: string
  placeholder: string
  /** Where the tab keeps what is not sent yet. In another one somebody may be writing something else. */
  draftKey: string
  /** What the button says. */
  action: string
  onAsk: (question: string) => void
  /** While an answer is written it can be stopped, and nothing else asked. */
  stop?: { label: string; onClick: () => void }
}

/** Takes a question; Enter sends it, with Shift it begins a new line. */
export function QuestionField({ label, placeholder, draftKey, action, onAsk, stop }: Props) {
  const [text, showText] = useState(() => tabText.get(draftKey) ?? '')
  const hasKeyboard = useMatchMedia('(pointer: fine)')
  const field = useRef<HTMLDivElement>(null)
  useEffect(() => {
    if (hasKeyboard) field.current?.querySelector('textarea')?.focus()
  }, [hasKeyboard])
  const setText = (next: string) => {
    tabText.set(draftKey, next)
    showText(next)
  }
  const send = () => {
    if (!text.trim() || stop) return
    onAsk(text)
    setText('')
  }
  return (
    <div ref={field} data-ai className="relative">
      <Textarea
        hideLabel
        label={label}
        placeholder={placeholder}
        rows={2}
        maxLength={4000}
        value={text}
        onChange={setText}
        onKeyDown={(event) => {
          if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
          event.preventDefault()
          send()
        }}
      />
      <span className="absolute end-1.5 bottom-1.5 flex">
        {stop ? (
          // It stands where the question was sent: the second half of a double click stops nothing.
          <IconButton icon={Square} size="sm" variant="soft" loading={false} {...stop} />
        ) : (
          <IconButton
            icon={ArrowUp}
            size="sm"
            variant="primary"
            label={action}
            disabled={!text.trim()}
            onClick={send}
          />
        )}
      </span>
    </div>
  )
}
