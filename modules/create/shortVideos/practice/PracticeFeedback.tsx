import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Check, Lightbulb, Sparkles } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { invokeGlintoFunction, SessionMissing } from '~/modules/create/shortVideos/coachCalls'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import type { PracticeExercise } from './exercises'
import { storeFeedback, type Feedback } from './practiceData'
import type { PracticeTake } from './PracticeRecorder'

type Props = { exercise: PracticeExercise; title: string; take: PracticeTake }

/** What AI makes of a take. Without AI it tells what the figures say, and that it is no more than that. */
export function PracticeFeedback({ exercise, title, take }: Props) {
  const { t } = useTranslation('glinto')
  const queryClient = useQueryClient()
  const { id, transcript, metrics } = take
  const request = useMutation({
    mutationFn: async (sessionId: string) => {
      const about = {
        transcript,
        exerciseType: exercise.category,
        exerciseTitle: title,
        duration: metrics.speakingDuration,
      }
      const { feedback } = await invokeGlintoFunction('analyze-practice', about)
      await storeFeedback(sessionId, feedback)
      return feedback
    },
    meta: { tellsFailure: true },
    onSuccess: () => {
      void queryClient.invalidateQueries({ queryKey: ['glinto-practice'] })
      showToast({ title: t('practiceFeedback.feedbackReceived', 'AI feedback received!') })
    },
    onError: (error) => {
      console.warn('[PracticeFeedback] AI error:', error)
      showToast({
        kind: 'error',
        title:
          error instanceof SessionMissing
            ? t('practiceFeedback.signInForFeedback', 'Please sign in to get AI feedback.')
            : t('practiceFeedback.failedFeedback', 'Failed to get AI feedback. Try again later.'),
      })
    },
  })
  const requestPracticeFeedback = () => {
    if (id && transcript) return request.mutate(id)
    const title = t('practiceFeedback.noTranscript', 'No transcript available for AI analysis')
    showToast({ kind: 'error', title })
  }
  if (request.data) return <FeedbackText feedback={request.data} />
  return (
    <div>
      <Button icon={Sparkles} loading={request.isPending} onClick={requestPracticeFeedback}>
        {t('practice.ask', 'Ask for feedback')}
      </Button>
    </div>
  )
}

export function FeedbackText({ feedback }: { feedback: Feedback }) {
  const { t } = useTranslation('glinto')
  const lists = [
    { icon: Check, tone: 'text-green-text', title: t('practice.good', 'What was good'), points: feedback.strengths },
    {
      icon: Lightbulb,
      tone: 'text-amber-text',
      title: t('practice.next', 'What to try next'),
      points: feedback.improvements,
    },
  ]
  return (
    <section aria-label={t('practice.feedback', 'Feedback')} className="grid gap-4">
      <p className="text-lg">{feedback.summary}</p>
      {lists
        .filter(({ points }) => points.length > 0)
        .map(({ icon: Icon, tone, title, points }) => (
          <div key={title} className="grid gap-1.5">
            <h3 className="text-sm font-semibold">{title}</h3>
            <ul className="grid gap-1.5 text-base">
              {points.map((point) => (
                <li key={point} className="flex gap-2">
                  <Icon size={16} className={`mt-1 shrink-0 ${tone}`} aria-hidden />
                  {point}
                </li>
              ))}
            </ul>
          </div>
        ))}
      {feedback.is_plain && (
        <p className="text-sm text-muted-foreground">
          {t('practice.plain', 'AI is not connected, so this looks only at pace, pauses and filler words.')}
        </p>
      )}
    </section>
  )
}
