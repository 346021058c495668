/*
 * Takes a question in a small form, sends it through the useHelpArticleQuestion mutation and shows
 * the error or the answer below. Only the typed text is local state; pending, error and data come
 * from the mutation. A guide link in the answer goes through the shared help state, which sets the
 * learning centre to that guide.
 */
import { useState } from 'react'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { TextField } from '~/shared/ui/TextField'
import { HelpAnswer } from './HelpAnswer'
import { changeHelp } from './helpState'
import { useHelpArticleQuestion } from './useHelpArticleQuestion'

/** One question about the product, answered in place. */
export function HelpQuestion() {
  const { t } = useTranslation('help')
  const [question, setQuestion] = useState('')
  const ask = useHelpArticleQuestion()
  return (
    <section aria-label={t('question.title', 'Ask how something works')} className="mt-5 rounded-lg border bg-card p-3">
      <form
        className="flex items-end gap-2"
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and load the page anew.
          event.preventDefault()
          // The pending check stands here too, so a submit from the keyboard cannot start a second
          // request while one is running. A question of spaces alone sends nothing, and
          // surrounding spaces are cut off before sending. The field keeps its text afterwards.
          if (question.trim() && !ask.isPending) ask.mutate(question.trim())
        }}
      >
        <div className="min-w-0 flex-1">
          <TextField
            hideLabel
            label={t('question.title', 'Ask how something works')}
            placeholder={t('question.example', 'How do I add an employee?')}
            maxLength={2000}
            value={question}
            onChange={setQuestion}
          />
        </div>
        <Button type="submit" loading={ask.isPending}>
          {t('ask.send', 'Ask')}
        </Button>
      </form>
      {ask.error && (
        <p role="alert" className="mt-3 text-sm text-red-text">
          {isNetworkFailure(ask.error)
            ? t('common:failure.offline', 'This needs a connection. Try again when you are back online')
            : ask.error.message || t('question.failed', 'Failed to get an answer')}
        </p>
      )}
      {ask.data && (
        <div aria-live="polite" className="mt-3 px-1 pb-1 text-sm">
          <HelpAnswer text={ask.data.answer} onGuide={(guide) => changeHelp({ learning: { tab: 'guides', guide } })} />
        </div>
      )}
    </section>
  )
}
