import { Sparkles, X } from 'lucide-react'
import { useImperativeHandle, useRef, useState, type Ref } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { TextField } from '~/shared/ui/TextField'
import { findInSource, sourceOf, withText } from '~/shared/documents/documentSource'
import type { useDocumentAi } from './useDocumentAi'

export type SourceHandle = { select: (text: string, before: number) => void }

type Props = {
  ref: Ref<SourceHandle>
  html: string
  ai: ReturnType<typeof useDocumentAi>
  onChange: (html: string) => void
  onClose: () => void
}

/** The text of the document as it is stored, beside the page that it makes. */
export function SourcePanel({ ref, html, ai, onChange, onClose }: Props) {
  const { t } = useTranslation('proposals')
  const field = useRef<HTMLTextAreaElement>(null)
  const [selection, setSelection] = useState<{ text: string; start: number; end: number }>()
  const [instruction, setInstruction] = useState('')
  const { text } = sourceOf(html)

  useImperativeHandle(ref, () => ({
    select(selected, before) {
      const area = field.current
      const place = findInSource(text, selected, before)
      if (!area || !place) return
      area.focus()
      const [start, end] = place
      area.setSelectionRange(start, end)
      setSelection({ text: text.slice(start, end), start, end })
      // Lines wrap, so the place follows from how much of the text stands before it.
      area.scrollTop = (start / text.length) * area.scrollHeight - area.clientHeight / 3
    },
  }))
  const rewrite = () => {
    if (!selection) return
    ai.rewrite.mutate(
      { selection, instruction },
      {
        onSuccess: (isReplaced) => {
          if (!isReplaced) return
          setInstruction('')
          setSelection(undefined)
        },
      },
    )
  }
  return (
    <section
      aria-label={t('documentText', 'Text of the document')}
      className="flex w-full shrink-0 flex-col border-e bg-card lg:w-[520px]"
    >
      <header className="flex h-11 shrink-0 items-center gap-2 border-b ps-4 pe-2">
        <h2 className="flex-1 text-sm font-medium">{t('documentText', 'Text of the document')}</h2>
        <IconButton icon={X} size="sm" label={t('common:close', 'Close')} onClick={onClose} />
      </header>
      <textarea
        ref={field}
        aria-label={t('documentText', 'Text of the document')}
        spellCheck={false}
        value={text}
        onChange={(event) => onChange(withText(html, event.target.value))}
        onSelect={({ currentTarget: { value, selectionStart: start, selectionEnd: end } }) =>
          setSelection(end > start ? { text: value.slice(start, end), start, end } : undefined)
        }
        className="min-h-0 flex-1 resize-none bg-transparent px-4 py-3 font-mono text-xs leading-5 outline-none pointer-coarse:text-lg"
      />
      <form
        className="flex items-end gap-2 border-t p-3"
        onSubmit={(event) => {
          event.preventDefault()
          rewrite()
        }}
      >
        <div className="min-w-0 flex-1">
          <TextField
            hideLabel
            label={t('rewriteHow', 'How to rewrite it')}
            placeholder={
              selection
                ? t('rewriteExample', 'Shorter, and warmer')
                : t('selectFirst', 'Select a part to have it rewritten')
            }
            autoComplete="off"
            disabled={!selection}
            value={instruction}
            onChange={setInstruction}
          />
        </div>
        <Button type="submit" icon={Sparkles} disabled={!selection} loading={ai.rewrite.isPending}>
          {t('rewrite', 'Rewrite')}
        </Button>
      </form>
    </section>
  )
}
