/*
 * Holds the question being typed and hands it to `onAsk` by button or by Enter, then empties the
 * field. While an answer is loading, the button turns into one that stops it, and typing can go on
 * for the next question.
 */
import { ArrowUp, Square } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { Textarea } from '~/shared/ui/Textarea'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { usePersistedState } from '~/shared/ui/usePersistedState'

type Props = { isLoading: boolean; onAsk: (question: string) => void; onStop: () => void }

/** Takes a question; Enter sends it, with Shift it begins a new line. */
export function QuestionField({ isLoading, onAsk, onStop }: Props) {
  const { t } = useTranslation('brain')
  const [text, setText] = usePersistedState('zorvex:ask:draft', '')
  const hasKeyboard = useMatchMedia('(pointer: fine)')
  const field = useRef<HTMLDivElement>(null)
  useEffect(() => {
    // A fine pointer is taken as the sign of a real keyboard. On a touch device focus would bring
    // up the on-screen keyboard unasked. The ref sits on the wrapper, so the textarea is looked up
    // inside it.
    if (hasKeyboard) field.current?.querySelector('textarea')?.focus()
  }, [hasKeyboard])
  const send = () => {
    // Enter gets here even when the button is disabled or shows "Stop", so both conditions are
    // tested again. The draft then stays as it is.
    if (!text.trim() || isLoading) return
    // Trimming serves only the test for emptiness; the question goes out as typed.
    onAsk(text)
    setText('')
  }
  return (
    <div ref={field} className="relative">
      <Textarea
        label={t('question', 'Your question')}
        hideLabel
        placeholder={t('placeholder', 'Ask what the company knows')}
        rows={2}
        maxLength={4000}
        value={text}
        onChange={setText}
        onKeyDown={(event) => {
          // During composition, as in Japanese input, Enter accepts the suggested word and must
          // not send a half-written question.
          if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
          event.preventDefault()
          send()
        }}
      />
      <span className="absolute end-1.5 bottom-1.5 flex">
        {isLoading ? (
          <IconButton icon={Square} size="sm" variant="soft" label={t('stop', 'Stop')} onClick={onStop} />
        ) : (
          <IconButton
            icon={ArrowUp}
            size="sm"
            variant="primary"
            label={t('send', 'Ask')}
            disabled={!text.trim()}
            onClick={send}
          />
        )}
      </span>
    </div>
  )
}
