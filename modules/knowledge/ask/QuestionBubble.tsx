/*
 * Shows a question as a bubble and, where `onChange` is given, lets the person reword it in place.
 * The pencil copies the text into a draft, which swaps the bubble for a form; sending or
 * cancelling clears the draft and brings the bubble back. The new wording leaves only through
 * `onChange`, and the bubble goes on showing `text`.
 */
import { Pencil } from 'lucide-react'
import { memo, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Textarea } from '~/shared/ui/Textarea'

type Props = {
  text: string
  /** Asks it in other words. */
  onChange?: (text: string) => void
}

export const QuestionBubble = memo(({ text, onChange }: Props) => {
  const { t } = useTranslation('brain')
  // Undefined means that nothing is being edited. An empty string is still an edit, so a field
  // that someone clears stays open.
  const [draft, setDraft] = useState<string>()
  // If `onChange` is taken away during an edit, the bubble returns but the draft stays in the
  // state, and the form reappears with it once `onChange` is back.
  if (draft !== undefined && onChange) {
    const send = () => {
      if (!draft.trim()) return
      setDraft(undefined)
      onChange(draft)
    }
    return (
      <div className="grid grid-cols-1 gap-2">
        <Textarea
          label={t('question', 'Your question')}
          hideLabel
          autoFocus
          rows={2}
          value={draft}
          onChange={setDraft}
          onKeyDown={(event) => {
            // Escape drops the draft; the next edit starts from `text` again.
            if (event.key === 'Escape') setDraft(undefined)
            if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
            event.preventDefault()
            send()
          }}
        />
        <div className="flex justify-end gap-2">
          <Button size="sm" onClick={() => setDraft(undefined)}>
            {t('common:cancel', 'Cancel')}
          </Button>
          <Button size="sm" variant="primary" disabled={!draft.trim()} onClick={send}>
            {t('askAgain', 'Ask again')}
          </Button>
        </div>
      </div>
    )
  }
  return (
    <div className="flex items-start justify-end gap-1 ps-8">
      {onChange && (
        <IconButton icon={Pencil} size="sm" label={t('change', 'Change the question')} onClick={() => setDraft(text)} />
      )}
      <p className="min-w-0 rounded-lg bg-primary-soft px-3 py-2 wrap-anywhere whitespace-pre-wrap">{text}</p>
    </div>
  )
})
