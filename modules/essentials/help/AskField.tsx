import { ArrowUp } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { Textarea } from '~/shared/ui/Textarea'

/** Takes a question; Enter sends it, with Shift it begins a new line. */
export function AskField({ onAsk }: { onAsk: (question: string) => void }) {
  const { t } = useTranslation('help')
  const [text, setText] = useState('')
  const field = useRef<HTMLDivElement>(null)
  useEffect(() => field.current?.querySelector('textarea')?.focus(), [])
  const send = () => {
    if (!text.trim()) return
    onAsk(text)
    setText('')
  }
  return (
    <div ref={field} className="relative">
      <Textarea
        label={t('ask.field', 'Your question')}
        hideLabel
        placeholder={t('ask.placeholder', 'Ask how to do something')}
        rows={2}
        value={text}
        onChange={setText}
        onKeyDown={(event) => {
          if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
          event.preventDefault()
          send()
        }}
      />
      <span className="absolute end-1.5 bottom-1.5 flex">
        <IconButton
          icon={ArrowUp}
          size="sm"
          variant="primary"
          label={t('ask.send', 'Ask')}
          disabled={!text.trim()}
          onClick={send}
        />
      </span>
    </div>
  )
}
