import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writtenItems, type ProposalForm } from '~/modules/growth/proposals/proposals'
import { callFunction } from '~/packages/db/callFunction'
import { reasonOf } from '~/shared/notices/reasonOf'
import { showToast } from '~/shared/ui/showToast'
import { replacePart, sourceOf, withText } from '~/shared/documents/documentSource'

type Selection = { text: string; start: number; end: number }

type Props = {
  form: ProposalForm
  /** The document as it is written now. */
  html: string
  /** As it is at this moment, and not when the AI was asked. */
  currentHtml: () => string
  onChange: (html: string) => void
}

/** Has a document or a part of it written. What people typed meanwhile stays, and they can take it back. */
export function useDocumentAi({ form, html, currentHtml, onChange }: Props) {
  const { t } = useTranslation('proposals')
  /** The document before the last change by the AI, and after it. */
  const [last, setLast] = useState<{ before: string; after: string }>()
  const take = (before: string, after: string, summary?: string) => {
    onChange(after)
    setLast({ before, after })
    showToast({ title: summary || t('aiReady', 'AI draft ready') })
  }
  const keepOwn = () =>
    showToast({
      kind: 'info',
      title: t('changedMeanwhile', 'The text has changed meanwhile'),
      text: t('keptOwn', 'Your own text stays. Ask again if you still want it'),
    })
  const tellFailure = (name: string) => (error: Error) => {
    console.error(`${name} failed`, error)
    showToast({
      kind: 'error',
      title: t('aiFailed', "Couldn't generate the document. Please try again."),
      text: reasonOf(error),
    })
  }

  const draft = useMutation({
    mutationFn: async ({ mode, instruction }: { mode: 'draft' | 'enhance'; instruction: string }) => {
      const asked = html
      const answer = await callFunction('ai-document-draft', {
        documentType: form.type,
        mode,
        title: form.title || undefined,
        instruction: instruction || undefined,
        currentHtml: mode === 'enhance' ? sourceOf(asked).text : undefined,
        context: {
          contactName: form.contact?.label,
          companyName: form.company?.label,
          notes: form.notes || undefined,
          currency: form.currency,
          validUntil: form.validUntil ?? undefined,
          items: writtenItems(form.items),
        },
      })
      if (!answer.html) throw new Error('No content returned')
      return { asked, text: answer.html, summary: answer.summary }
    },
    onSuccess: ({ asked, text, summary }) =>
      currentHtml() === asked ? take(asked, withText(asked, text), summary) : keepOwn(),
    onError: tellFailure('ai-document-draft'),
    meta: { tellsFailure: true },
  })
  const rewrite = useMutation({
    mutationFn: async ({ selection, instruction }: { selection: Selection; instruction: string }) => {
      const answer = await callFunction('ai-document-draft', {
        documentType: form.type,
        mode: 'section',
        instruction: instruction || undefined,
        currentHtml: sourceOf(html).text,
        selectedText: selection.text,
      })
      if (!answer.html) throw new Error('No content returned')
      const before = currentHtml()
      const text = replacePart(sourceOf(before).text, selection, answer.html)
      if (text === undefined) {
        keepOwn()
        return false
      }
      take(before, withText(before, text), answer.summary)
      return true
    },
    onError: tellFailure('ai-document-draft (section)'),
    meta: { tellsFailure: true },
  })
  return {
    draft,
    rewrite,
    /** Undefined once somebody has gone on writing. */
    undo: last && last.after === html ? () => onChange(last.before) : undefined,
  }
}
