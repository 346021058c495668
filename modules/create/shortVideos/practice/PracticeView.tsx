import { useQuery, useQueryClient } from '@tanstack/react-query'
import { ArrowLeft, Video } from 'lucide-react'
import { useState } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOnline } from '~/packages/core/offline/useOnline'
import { DeviceFilmPlayer } from '~/modules/create/shortVideos/film/FilmPlayer'
import type { CreatorProfile } from '~/modules/create/shortVideos/postsData'
import { Accordion } from '~/shared/ui/Accordion'
import { Button } from '~/shared/ui/Button'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { TextField } from '~/shared/ui/TextField'
import { exercises, type PracticeExercise } from './exercises'
import { FeedbackText, PracticeFeedback } from './PracticeFeedback'
import { metricsOf, practiceQuery, type Feedback, type PracticeSession } from './practiceData'
import { PracticeFigures } from './PracticeFigures'
import { PracticeRecorder, type PracticeTake } from './PracticeRecorder'

/** How an exercise is called, with what it is about this time. */
function useTitle() {
  const { t } = useTranslation('glinto')
  return ({ title, subject }: PracticeExercise, chosen?: string | null) =>
    t(title.key, title.english, { subject: chosen || (subject && t(subject.key, subject.english)) || '' })
}

/** Exercises in speaking before the camera, with what came out the last time. */
export function PracticeView({ creator }: { creator: CreatorProfile }) {
  const { t } = useTranslation('glinto')
  const query = useQuery(practiceQuery(useUserId()))
  const [openId, setOpenId] = useState<string>()
  const titleOf = useTitle()
  const open = exercises.find(({ id }) => id === openId)
  return (
    <div className="mx-auto max-w-read py-5">
      <QueryView query={query} errorTitle={t('practice.notLoaded', 'Your exercises could not be loaded')}>
        {(sessions) =>
          open ? (
            <Exercise
              key={open.id}
              exercise={open}
              sessions={sessions.filter(({ exercise_id }) => exercise_id === open.id)}
              language={creator.languages[0]}
              onBack={() => setOpenId(undefined)}
            />
          ) : (
            <>
              <p className="pb-4 text-base text-muted-foreground">
                {t('practice.text', 'Speak for a minute, and see how you sound. Nobody else sees these takes.')}
              </p>
              <ul className="grid gap-3 sm:grid-cols-2">
                {exercises.map((exercise) => {
                  const last = sessions.find(({ exercise_id }) => exercise_id === exercise.id)
                  const { id, icon: Icon } = exercise
                  return (
                    <li key={id} className="grid">
                      <button
                        type="button"
                        onClick={() => setOpenId(id)}
                        className="flex items-start gap-3 rounded-lg border bg-card p-4 text-start hover:bg-muted"
                      >
                        <Icon size={18} className="mt-0.5 shrink-0 text-muted-foreground" aria-hidden />
                        <span className="min-w-0">
                          <span className="block text-sm font-semibold">{titleOf(exercise, last?.subject)}</span>
                          <span className="block pt-0.5 text-sm text-muted-foreground">
                            {last ? <Moment value={last.created_at} /> : t('practice.never', 'Not tried yet')}
                          </span>
                        </span>
                      </button>
                    </li>
                  )
                })}
              </ul>
            </>
          )
        }
      </QueryView>
    </div>
  )
}

type Props = {
  exercise: PracticeExercise
  /** Of this exercise, the latest first. */
  sessions: PracticeSession[]
  language: string | undefined
  onBack: () => void
}

function Exercise({ exercise, sessions, language, onBack }: Props) {
  const { t, i18n } = useTranslation('glinto')
  const queryClient = useQueryClient()
  const isOnline = useOnline()
  const titleOf = useTitle()
  const [subject, setSubject] = useState(sessions[0]?.subject ?? '')
  const [isRecording, setRecording] = useState(false)
  const [take, setTake] = useState<PracticeTake>()
  const title = titleOf(exercise, subject.trim())
  const [last, before] = sessions.filter(({ id }) => id !== take?.id)
  return (
    <article className="grid gap-6">
      <div className="-ms-3">
        <Button variant="ghost" icon={ArrowLeft} onClick={onBack}>
          {t('practice.all', 'All exercises')}
        </Button>
      </div>
      <header className="grid gap-2">
        <h2 className="heading text-2xl wrap-anywhere">{title}</h2>
        <p className="text-base text-muted-foreground">{t(exercise.prompt.key, exercise.prompt.english)}</p>
      </header>
      {exercise.subject && (
        <TextField
          label={t('practice.subject', 'What do you want to explain?')}
          placeholder={t(exercise.subject.key, exercise.subject.english)}
          maxLength={80}
          value={subject}
          onChange={setSubject}
        />
      )}
      <div>
        <Button variant="primary" icon={Video} disabled={!isOnline} onClick={() => setRecording(true)}>
          {take || last ? t('practice.again', 'Practice again') : t('practice.start', 'Practice')}
        </Button>
      </div>
      {take ? (
        <section aria-label={t('practice.take', 'Your take')} className="grid gap-5 border-t pt-5">
          <PracticeFigures metrics={take.metrics} before={last && metricsOf(last)} />
          {take.transcript ? (
            <Transcript words={take.transcript} />
          ) : (
            <p className="text-base text-muted-foreground">
              {t(
                'practice.noWords',
                'What you said could not be written down here, so there is no pace. Another browser may be able to.',
              )}
            </p>
          )}
          <PracticeFeedback key={take.id} {...{ exercise, title, take }} />
          <DeviceFilmPlayer film={take.film} label={t('practice.take', 'Your take')} size="small" />
        </section>
      ) : (
        last && (
          <section aria-labelledby="practice-last" className="grid gap-5 border-t pt-5">
            <h3 id="practice-last" className="text-sm font-semibold">
              {t('practice.last', 'Last time')} · <Moment value={last.created_at} />
            </h3>
            <PracticeFigures metrics={metricsOf(last)} before={before && metricsOf(before)} />
            {last.feedback && <FeedbackText feedback={last.feedback as Feedback} />}
            {last.transcript && <Transcript words={last.transcript} />}
          </section>
        )
      )}
      {isRecording && (
        <PracticeRecorder
          {...{ exercise, title }}
          subject={exercise.subject ? subject.trim() || null : null}
          language={language ?? i18n.language}
          onDone={(done) => {
            setTake(done)
            setRecording(false)
            void queryClient.invalidateQueries({ queryKey: ['glinto-practice'] })
          }}
          onClose={() => setRecording(false)}
        />
      )}
    </article>
  )
}

function Transcript({ words }: { words: string }) {
  const { t } = useTranslation('glinto')
  return (
    <Accordion
      sections={[
        {
          title: t('practice.transcript', 'What you said'),
          content: <p className="pt-2 text-base whitespace-pre-wrap wrap-anywhere">{words}</p>,
        },
      ]}
    />
  )
}
