import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { wordsToFind } from '~/shared/drawing/templates/matching/wordsToFind'
import { Button } from '~/shared/ui/Button'
import { type BusinessAction, suggestJourneyOptions } from './businessActions'

/** The questions of a goal, one after the other. The answers become a search that finds something. */
export function BusinessActionJourney({ action: { label, search, journey } }: { action: BusinessAction }) {
  const { t } = useTranslation('studio')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const [answers, setAnswers] = useState<string[]>([])
  const step = journey[answers.length] ?? journey.at(-1)
  const { mutate: find, isPending } = useMutation({
    mutationFn: async (given: string[]) => {
      const wish = [t(search.key, search.english), ...given].join(', ')
      const first = async (p_words?: string[]) => {
        const asked = { p_workspace_id: workspaceId, p_words, p_limit: 1 }
        return (await backendClient.rpc('browse_templates', asked).throwOnError()).data[0]
      }
      if (await first(wordsToFind(wish))) return new URLSearchParams({ search: wish })
      // Better all that there are than none.
      return new URLSearchParams({ category: (await first())?.scope === 'tenant' ? 'own' : 'catalogue' })
    },
    onSuccess: (found) => void navigate(`/create/templates?${found.toString()}`, { replace: true }),
    meta: { failureTitle: t('businessActions.failed', 'The templates could not be found') },
  })
  if (!step) return null
  const choose = (answer: string) => {
    const given = [...answers.slice(0, journey.length - 1), answer]
    if (given.length === journey.length) find(given)
    else setAnswers(given)
  }
  const question = t(step.label.key, step.label.english)
  return (
    <section aria-label={t(label.key, label.english)} className="mx-auto max-w-160 py-8 text-center md:py-14">
      <p className="tnum text-sm text-muted-foreground" aria-live="polite">
        {t(label.key, label.english)} ·{' '}
        {t('businessActions.stepOf', 'Step {{step}} of {{count}}', {
          step: journey.indexOf(step) + 1,
          count: journey.length,
        })}
      </p>
      <h2 className="heading mt-2 text-2xl">{question}</h2>
      <fieldset aria-label={question} disabled={isPending} className="mt-6 flex flex-wrap justify-center gap-2">
        {suggestJourneyOptions(step).map(({ key, english }) => (
          <button
            key={key}
            type="button"
            onClick={() => choose(t(key, english))}
            className="h-10 rounded-full border bg-card px-5 text-base font-medium shadow-xs hover:border-input hover:bg-muted disabled:opacity-50"
          >
            {t(key, english)}
          </button>
        ))}
      </fieldset>
      {answers.length > 0 && (
        <div className="mt-6">
          <Button variant="ghost" onClick={() => setAnswers(answers.slice(0, -1))}>
            {t('businessActions.back', 'Back')}
          </Button>
        </div>
      )}
    </section>
  )
}
