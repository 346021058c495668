/*
 * Takes a person through one try at a quiz: an introduction with the start buttons, the questions
 * one by one, then the score. Three calls to the same server function carry it, namely look, start
 * and finish. What is on screen follows from the result and the loaded questions, with the result
 * checked first. A new start empties the answers, the place and the result together, while the
 * camera hook and fullscreen run alongside.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useEffect, useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { Progress } from '~/shared/ui/Progress'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { useCameraChecks } from './useCameraChecks'

/**
 * Leaving fullscreen is refused with a rejected promise when nothing is in fullscreen, hence the
 * check. It is called both after finishing and on unmount, and may run twice.
 */
function leaveFullscreen() {
  if (document.fullscreenElement) void document.exitFullscreen()
}

/**
 * One type covers the answers to all three actions, so questions and score are read with a
 * fallback.
 */
type Answer = FunctionAnswer<'training-quiz'>
type Props = { stepId: string; onPassed: () => Promise<void> }

/** One try at a quiz. The questions come in a new order each time, and the server counts what is right. */
export function TrainingQuiz({ stepId, onPassed }: Props) {
  const { t } = useTranslation('journeys')
  // Keyed by question id, with the option's original number as value and not the position it is
  // shown at. If the options appear as 2, 0, 1, choosing the top one stores 2.
  const [answers, setAnswers] = useState<Record<string, number>>({})
  const [place, setPlace] = useState(0)
  const [result, setResult] = useState<Answer>()
  const camera = useCameraChecks()
  // While this is loading the start button is too, so nobody begins before it is known whether the
  // quiz asks for a camera.
  const about = useQuery({
    queryKey: ['training-quiz', stepId],
    queryFn: () => callFunction('training-quiz', { action: 'look', stepId }),
  })
  const start = useMutation({
    // Fullscreen is asked for before anything is awaited, because browsers grant it only shortly
    // after a click, and a camera prompt may stay open for longer than that.
    mutationFn: async ({ withCamera }: { withCamera: boolean }) => {
      // A refusal changes nothing.
      document.documentElement.requestFullscreen?.().catch(() => undefined)
      // A refused camera leaves open without a stream but does not throw, so the questions are
      // still fetched.
      if (withCamera) await camera.open()
      return callFunction('training-quiz', { action: 'start', stepId })
    },
    // The old result goes only once new questions have come. If a second start fails, the person
    // still sees the last score and can try again.
    onSuccess: () => {
      setAnswers({})
      setPlace(0)
      setResult(undefined)
    },
    onError: camera.close,
    meta: { failureTitle: t('quiz.notStarted', 'The test could not be opened') },
  })
  const finish = useMutation({
    // At most the latest 200 checks are sent along with the answers; older ones are dropped.
    mutationFn: () =>
      callFunction('training-quiz', { action: 'finish', stepId, answers, cameraChecks: camera.read().slice(-200) }),
    // When sending fails none of this runs, so the answers and the place stay and Finish can be
    // pressed again.
    onSuccess: (given) => {
      camera.close()
      leaveFullscreen()
      setResult(given)
    },
    meta: { failureTitle: t('quiz.notCounted', 'Your answers could not be sent') },
  })
  // The function is returned, not called, so it serves as the cleanup for whoever leaves in the
  // middle of a test.
  useEffect(() => leaveFullscreen, [])
  const questions = start.data?.questions ?? []
  // Undefined before the first start, and also if the server gives no questions; both show the
  // introduction.
  const question = questions[place]
  const begin = (
    <StartButtons
      usesCamera={about.data?.usesCamera ?? false}
      isAgain={result !== undefined}
      loading={start.isPending || about.isPending}
      onStart={(withCamera) => start.mutate({ withCamera })}
    />
  )
  // This must come before the look at the question, since the questions of the finished try are
  // still loaded.
  if (result) return <Result result={result} onPassed={onPassed} again={begin} />
  if (!question) {
    return (
      <div className="grid justify-items-start gap-4">
        <p>{t('quiz.text', 'A few questions about what you have read. You can take it as often as you like.')}</p>
        {begin}
      </div>
    )
  }
  // With five questions the last place is 4, and the bar goes from 0 to 80 percent, as it counts
  // the questions already passed. Next stays disabled without an answer, so Finish is reached with
  // all of them answered.
  const isLast = place === questions.length - 1
  return (
    <div className="grid gap-5">
      {camera.isOn && (
        // Only the person sees it, as a mirror.
        <video
          ref={camera.preview}
          autoPlay
          muted
          playsInline
          className="w-28 -scale-x-100 justify-self-end rounded-md"
        />
      )}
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

type StartProps = {
  usesCamera: boolean
  isAgain: boolean
  loading: boolean
  onStart: (withCamera: boolean) => void
}

/** Before a camera opens it is said what is kept. */
function StartButtons({ usesCamera, isAgain, loading, onStart }: StartProps) {
  const { t } = useTranslation('journeys')
  const start = isAgain ? t('quiz.again', 'Try again') : t('quiz.start', 'Start the test')
  if (!usesCamera) {
    return (
      <Button variant={isAgain ? 'secondary' : 'primary'} loading={loading} onClick={() => onStart(false)}>
        {start}
      </Button>
    )
  }
  return (
    <>
      <p className="rounded-md bg-muted px-4 py-3 text-sm">
        {t(
          'quiz.camera',
          'This test asks for your camera. Only the time and whether a face was in view are kept, never an image. You can also take it without the camera.',
        )}
      </p>
      <div className="flex flex-wrap gap-2">
        <Button variant="primary" loading={loading} onClick={() => onStart(true)}>
          {t('quiz.withCamera', 'Start with camera')}
        </Button>
        <Button disabled={loading} onClick={() => onStart(false)}>
          {t('quiz.withoutCamera', 'Start without camera')}
        </Button>
      </div>
    </>
  )
}

/**
 * The start buttons come in ready made, so the result needs to know nothing of cameras or loading.
 */
type ResultProps = { result: Answer; onPassed: () => Promise<void>; again: ReactNode }

function Result({ result, onPassed, again }: ResultProps) {
  const { t, i18n } = useTranslation('journeys')
  // The score arrives as 0 to 100, while the percent style multiplies by 100 itself: 80 becomes
  // 0.8 and is shown as 80%. A missing score counts as 0.
  const score = ((result.score ?? 0) / 100).toLocaleString(i18n.language, { style: 'percent' })
  return (
    <div className="grid justify-items-start gap-4">
      <output className="text-lg font-medium">
        {result.passed
          ? t('quiz.passed', '{{score}}: passed', { score })
          : t('quiz.failed', '{{score}}: not passed yet', { score })}
      </output>
      <p>{t('quiz.right', '{{right}} of {{total}} answers are right', { right: result.right, total: result.total })}</p>
      {result.passed ? (
        <Button variant="primary" onClick={onPassed}>
          {t('own.next', 'Done, continue')}
        </Button>
      ) : (
        again
      )}
    </div>
  )
}
