import { Play, Square } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState, type FormEvent } from 'react'
import { useAttendanceSettings } from '~/modules/people/services/useAttendanceSettings'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { Skeleton } from '~/shared/ui/Skeleton'
import { TextField } from '~/shared/ui/TextField'
import type { SpentOn } from '~/modules/people/time/spentOn'
import type { Timer } from '~/modules/people/time/timeData'
import { Elapsed } from './Elapsed'
import { SpentOnFields } from './SpentOnFields'
import { stopTimerWithReview } from './stopTimerWithReview'
import { TimerNotes } from './TimerNotes'
import { useClockIn } from './useClockIn'
import { useTimer } from './useTimer'

/** In a row on a page, one below the other in the top bar. */
type Props = { isWide?: boolean }

const nothing: SpentOn = { project_id: null, task_id: null, external_issue_id: null }

/** Starts and stops the person's timer, and says what it counts. */
export function TimerPanel({ isWide = false }: Props) {
  const { timer, isKnown } = useTimer()
  if (!isKnown) return <Skeleton rows={1} size="panel" />
  return timer ? <RunningTimer key={timer.id} timer={timer} isWide={isWide} /> : <NewTimer isWide={isWide} />
}

const layout = (isWide: boolean) =>
  isWide
    ? 'grid grid-cols-1 gap-3 md:flex md:items-start [&>*]:md:w-44 [&>:first-child]:md:flex-1'
    : 'grid grid-cols-1 gap-3'

/** Level with the fields, below their labels. */
const besideFields = 'md:w-auto! md:pt-6.5'

function NewTimer({ isWide }: { isWide: boolean }) {
  const { t } = useTranslation('time')
  const clockIn = useClockIn()
  const [description, setDescription] = useState('')
  const [spentOn, setSpentOn] = useState(nothing)
  const start = () => clockIn(spentOn, description)
  return (
    <form
      className={layout(isWide)}
      onSubmit={(event: FormEvent) => {
        event.preventDefault()
        void start()
      }}
    >
      <TextField
        label={t('workingOn', 'What are you working on?')}
        placeholder={t('canFollow', 'You can also say it later')}
        value={description}
        onChange={setDescription}
      />
      <SpentOnFields value={spentOn} onChange={setSpentOn} />
      <span className={classes('flex', isWide && besideFields)}>
        <Button variant="primary" icon={Play} loading={false} onClick={start}>
          {t('start', 'Start')}
        </Button>
      </span>
    </form>
  )
}

function RunningTimer({ timer, isWide }: { timer: Timer; isWide: boolean }) {
  const { t } = useTranslation('time')
  const { keep, isRunning } = useTimer()
  const field = useRef<HTMLDivElement>(null)
  const kept = timer.description ?? ''
  /** Holds until other words arrive, from another device of the person. */
  const [typed, setTyped] = useState({ text: kept, over: kept })
  const [isMissing, setMissing] = useState(false)
  const description = [typed.over, typed.text.trim()].includes(kept) ? typed.text : kept
  const { mutate } = keep
  useEffect(() => {
    if (description.trim() === kept) return
    const wait = setTimeout(() => mutate({ ...timer, description: description.trim() }), 800)
    return () => clearTimeout(wait)
  }, [description, kept, timer, mutate])
  const keepLast = useEffectEvent(() => {
    if (description.trim() !== kept && isRunning(timer.id)) mutate({ ...timer, description: description.trim() })
  })
  // The panel may close before anybody has rested.
  useEffect(() => () => keepLast(), [])
  const stop = () => {
    const { ok } = stopTimerWithReview({ activeTimer: timer, description, stopTimer: mutate })
    setMissing(!ok)
    if (!ok) field.current?.querySelector('input')?.focus()
  }
  return (
    <div className="grid grid-cols-1 gap-3">
      <div ref={field} className={layout(isWide)}>
        <TextField
          label={t('workingOn', 'What are you working on?')}
          value={description}
          onChange={(next) => {
            setTyped({ text: next, over: kept })
            setMissing(false)
          }}
          problem={
            isMissing ? t('descriptionRequired', 'Add a description of what you worked on before stopping.') : undefined
          }
        />
        <SpentOnFields value={timer} onChange={(spentOn) => mutate({ ...timer, description, ...spentOn })} />
        <span className={classes('flex items-center gap-3', isWide && besideFields)}>
          <span className="heading text-xl">
            <Elapsed since={timer.start_time} />
          </span>
          <Button variant="primary" icon={Square} loading={false} onClick={stop}>
            {t('stop', 'Stop')}
          </Button>
        </span>
      </div>
      <TimerNotes
        notes={timer.activity_log}
        onChange={(activity_log) => mutate({ ...timer, description, activity_log })}
      />
      <WhatIsNoted />
    </div>
  )
}

/** What a running timer tells of a person is no secret to them. */
function WhatIsNoted() {
  const { t } = useTranslation('time')
  const { config } = useAttendanceSettings()
  const notes = [
    config.activity_check_enabled &&
      t('noted.activity', 'If nothing happens in the product for a long time, your manager may ask about these hours.'),
    config.team_location_enabled &&
      t('noted.place', 'The city you work from is recorded, and the site at which you begin.'),
  ].filter(Boolean)
  return notes.length > 0 && <p className="text-xs text-muted-foreground">{notes.join(' ')}</p>
}
