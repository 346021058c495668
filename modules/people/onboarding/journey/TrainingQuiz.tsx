import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { Progress } from '~/shared/ui/Progress'
import { RadioGroup } from '~/shared/ui/RadioGroup'

type Answer = FunctionAnswer<'training-quiz'>
type Props = { stepId: string; onPassed: () => Promise<void> }

/** One try at a quiz. The questions come in a new order each time, and the server counts what is right. */
export function TrainingQuiz({ stepId, onPassed }: Props) {
  const { t, i18n } = useTranslation('journeys')
  const [answers, setAnswers] = useState<Record<string, number>>({})
  const [place, setPlace] = useState(0)
  const [result, setResult] = useState<Answer>()
  const start = useMutation({
    mutationFn: () => callFunction('training-quiz', { action: 'start', stepId }),
    onSuccess: () => {
      setAnswers({})
      setPlace(0)
      setResult(undefined)
    },
    meta: { failureTitle: t('quiz.notStarted', 'The test could not be opened') },
  })
  const finish = useMutation({
    mutationFn: () => callFunction('training-quiz', { action: 'finish', stepId, answers }),
    onSuccess: setResult,
    meta: { failureTitle: t('quiz.notCounted', 'Your answers could not be sent') },
  })
  const questions = start.data?.questions ?? []
  const question = questions[place]
  if (result) {
    const score = ((result.score ?? 0) / 100).toLocaleString(i18n.language, { style: 'percent' })
    return (
      <div className="grid justify-items-start gap-4">
        <output className="text-lg font-medium">
          {result.passed
            ? t('quiz.passed', '{{score}}: passed', { score })
            : t('quiz.failed', '{{score}}: not passed yet', { score })}
        </output>
        <p>
          {t('quiz.right', '{{right}} of {{total}} answers are right', { right: result.right, total: result.total })}
        </p>
        {result.passed ? (
          <Button variant="primary" onClick={onPassed}>
            {t('own.next', 'Done, go on')}
          </Button>
        ) : (
          <Button loading={start.isPending} onClick={() => start.mutate()}>
            {t('quiz.again', 'Try it again')}
          </Button>
        )}
      </div>
    )
  }
  if (!question) {
    return (
      <div className="grid justify-items-start gap-4">
        <p>{t('quiz.text', 'A few questions about what you have read. You can take it as often as you like.')}</p>
        <Button variant="primary" loading={start.isPending} onClick={() => start.mutate()}>
          {t('quiz.start', 'Start the test')}
        </Button>
      </div>
    )
  }
  const isLast = place === questions.length - 1
  return (
    <div className="grid gap-5">
      <Progress value={place / questions.length} label={t('quiz.title', 'Test')} />
      <RadioGroup
        key={question.id}
        label={question.question}
        value={answers[question.id]?.toString()}
        onChange={(original) => setAnswers((before) => ({ ...before, [question.id]: Number(original) }))}
        options={question.options.map(({ original, text }) => ({ value: String(original), label: text }))}
      />
      <div className="flex justify-between gap-2">
        <Button variant="ghost" disabled={place === 0} onClick={() => setPlace(place - 1)}>
          {t('quiz.back', 'Back')}
        </Button>
        <Button
          variant="primary"
          loading={finish.isPending}
          disabled={answers[question.id] === undefined}
          onClick={() => (isLast ? finish.mutate() : setPlace(place + 1))}
        >
          {isLast ? t('quiz.finish', 'Finish') : t('quiz.next', 'Next')}
        </Button>
      </div>
    </div>
  )
}
