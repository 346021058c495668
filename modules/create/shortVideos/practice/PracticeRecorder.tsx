import { useEffect, useEffectEvent, useState } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { computeSpeechMetrics, type PracticeMetrics } from '~/packages/core/speech/speechMetrics'
import { forgetFilm } from '~/modules/create/shortVideos/film/deviceFilms'
import { CameraQuestion } from '~/modules/create/shortVideos/recorder/CameraQuestion'
import { CameraStage } from '~/modules/create/shortVideos/recorder/CameraStage'
import { TakeClock } from '~/modules/create/shortVideos/recorder/TakeButtons'
import { canRecord, useCamera } from '~/modules/create/shortVideos/recorder/useCamera'
import { useRecorderSettings } from '~/modules/create/shortVideos/recorder/useRecorderSettings'
import { useTaking, type Take } from '~/modules/create/shortVideos/recorder/useTaking'
import { InkWindow } from '~/shared/ui/InkWindow'
import { showToast } from '~/shared/ui/showToast'
import { readMediaFacts } from '~/shared/recording/mendRecording'
import { Skeleton } from '~/shared/ui/Skeleton'
import type { PracticeExercise } from './exercises'
import { savePracticeSession } from './practiceData'
import { transcribePracticeVideo } from './transcribePracticeVideo'
import { useListening } from './useListening'

export type PracticeTake = {
  /** Missing where it could not be stored; then there is no feedback either. */
  id?: string
  film: Blob
  transcript: string
  metrics: PracticeMetrics
}

type Props = {
  exercise: PracticeExercise
  title: string
  subject: string | null
  /** What the person speaks. */
  language: string
  onDone: (take: PracticeTake) => void
  onClose: () => void
}

/** The film of a practice belongs to no post, and is gone with the page. */
const practiceId = 'practice'

/** Without a service that writes it down the take still tells how long it was. */
const transcribed = (film: Blob) =>
  transcribePracticeVideo(film).catch((error: unknown) => {
    console.warn('[PracticeRecorder] Transcription error:', error)
    return ''
  })

/** Films somebody who practises, and finds out how they spoke. */
export function PracticeRecorder({ exercise, title, subject, language, onDone, onClose }: Props) {
  const { t } = useTranslation('glinto')
  const [userId, workspaceId] = [useUserId(), useWorkspaceId()]
  const { settings } = useRecorderSettings()
  const [taken, setTaken] = useState<Take>()
  const camera = useCamera(settings.camera, canRecord() && !taken)
  const about = { postId: practiceId, headline: title, userId, workspaceId, kind: 'take' } as const

  const taking = useTaking(about, camera.stream, (take) => {
    setTaken(take)
    if (!take) showToast({ kind: 'info', title: t('recording:tooShort', 'You stopped before anything was recorded.') })
  })
  const listening = useListening(camera.stream, taking.phase === 'running', language)
  const review = useEffectEvent(async ({ film }: Take) => {
    const transcript = listening.transcript() || (await transcribed(film))
    const seconds = (await readMediaFacts(film))?.seconds ?? taking.elapsed() / 1000
    const metrics = computeSpeechMetrics(transcript, Math.max(1, Math.round(seconds)))
    const session = { exercise_id: exercise.id, subject, transcript, metrics }
    const id = await savePracticeSession(session).catch((error: unknown) => {
      console.warn('[PracticeRecorder] Error saving session:', error)
      return undefined
    })
    await forgetFilm(practiceId, 'take').catch(() => undefined)
    onDone({ id, film, transcript, metrics })
  })
  useEffect(() => {
    if (taken) void review(taken)
  }, [taken])
  const toggle = () => {
    if (taking.phase !== 'ready') return taking.stop()
    listening.forget()
    taking.start(settings.countdown)
  }
  return (
    <InkWindow
      title={title}
      backLabel={t('practice.back', 'Back to the exercises')}
      note={<TakeClock taking={taking} />}
      onClose={onClose}
    >
      {taken ? (
        <div className="mx-auto grid w-full max-w-read gap-4 p-6">
          <p className="text-base">{t('practice.listening', 'Finding out how you spoke')}</p>
          <Skeleton size="panel" />
        </div>
      ) : (
        <CameraStage
          stream={camera.stream}
          text={t(exercise.prompt.key, exercise.prompt.english)}
          {...{ settings, taking }}
          onToggle={toggle}
          question={
            <CameraQuestion
              failure={canRecord() ? camera.failure : 'missing'}
              isOpening={camera.isOpening}
              onAllow={camera.restart}
              onFilm={(film) => setTaken({ film, why: 'stopped' })}
            />
          }
        />
      )}
    </InkWindow>
  )
}
