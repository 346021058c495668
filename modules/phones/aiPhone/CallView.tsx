import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Phone, PhoneOff } from 'lucide-react'
import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { callLength } from '~/modules/phones/services/calls/calls'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { callFunction } from '~/packages/db/callFunction'
import { CallRecording } from '~/shared/records/timeline/CallRecording'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { showToast } from '~/shared/ui/showToast'
import { leaderOf, nameOfCaller, parseCallTranscript, type TranscriptLine } from './calls'
import type { AnsweredCall } from './callsData'
import { TranscriptBubble } from './TranscriptBubble'
import { useLiveCallTranscript } from './useLiveCallTranscript'

/** One call: while an agent leads it as it goes on, and afterwards what was said. */
export function CallView({ call }: { call: AnsweredCall }) {
  const isLive = call.status === 'in-progress' || call.status === 'ringing'
  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      {isLive ? <LiveCall call={call} /> : <PastCall call={call} />}
    </div>
  )
}

function PastCall({ call }: { call: AnsweredCall }) {
  const { t } = useTranslation('calls')
  const lines = parseCallTranscript(call.transcript)
  return (
    <>
      <header className="border-b px-4 py-3 md:px-6">
        <h2 className="heading text-xl">{nameOfCaller(call)}</h2>
        {call.summary && <p className="mt-1 max-w-read text-sm text-muted-foreground">{call.summary}</p>}
        {call.recording_url && <CallRecording recording={call.recording_url} />}
      </header>
      {lines.length > 0 ? (
        <Talk call={call} lines={lines} />
      ) : (
        <EmptyState
          icon={Phone}
          title={t('ai.nothingWritten', 'Nothing was written down')}
          text={t('ai.nothingWrittenText', 'What voice agents and callers say is kept here')}
        />
      )}
    </>
  )
}

function LiveCall({ call }: { call: AnsweredCall }) {
  const { t } = useTranslation('calls')
  const queryClient = useQueryClient()
  const { canAccess } = useModuleAccess()
  const { messages, callInterrupted } = useLiveCallTranscript(call.id)
  const [isEnded, setEnded] = useState(false)
  const { agent, person } = leaderOf(call.metadata)
  const name = nameOfCaller(call)
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['agent-calls'] })
  const end = useMutation({
    mutationFn: () => callFunction('twilio-end-call', { callSid: call.twilio_sid, logId: call.id }),
    onSuccess: () => {
      setEnded(true)
      showToast({ title: t('liveCall.callEnded', 'Call ended') })
      return refresh()
    },
    meta: { failureTitle: t('liveCall.failedToEndCall', 'Failed to end call') },
  })
  const takeOver = useMutation({
    mutationFn: () => callFunction('take-over-call', { logId: call.id }),
    onSettled: refresh,
    meta: { failureTitle: t('liveCall.notTakenOver', 'The call could not be taken over') },
  })
  const mayAnswer = canAccess('support', 'contribute') || canAccess('crm', 'contribute')
  const last = messages.at(-1)
  const speaks = last?.speaker === 'Caller' ? name : agent
  return (
    <>
      <header
        className={classes(
          'on-ink m-4 mb-0 flex flex-wrap items-center gap-x-4 gap-y-3 rounded-lg bg-frame p-4 text-sm text-foreground',
          isEnded && 'opacity-60',
        )}
      >
        <Avatar name={name} url={call.contact?.avatar_url} size={36} />
        <div className="min-w-0 flex-1">
          <h2 className="heading truncate text-xl">{name}</h2>
          <p className="flex items-center gap-2 text-muted-foreground">
            <span aria-hidden className="size-2 rounded-full bg-green" />
            <CallClock since={call.answered_at ?? call.created_at} isOver={isEnded} />
            <span className="truncate">
              {call.ai_handled
                ? callInterrupted
                  ? t('liveCall.interrupted', 'The caller is speaking')
                  : t('liveCall.speaks', '{{name}} is speaking', { name: speaks })
                : t('liveCall.taken', '{{name}} took over', { name: person })}
            </span>
          </p>
        </div>
        {mayAnswer && call.ai_handled && !isEnded && (
          <span className="flex gap-2">
            <Button icon={PhoneOff} loading={end.isPending} onClick={() => end.mutate()}>
              {t('liveCall.end', 'End call')}
            </Button>
            <Button variant="primary" icon={Phone} loading={takeOver.isPending} onClick={() => takeOver.mutate()}>
              {t('liveCall.takeOver', 'Take over')}
            </Button>
          </span>
        )}
      </header>
      <Talk call={call} lines={messages} />
    </>
  )
}

/** How long a call goes on; it stands still once that is over. */
function CallClock({ since, isOver }: { since: string; isOver: boolean }) {
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    if (isOver) return undefined
    const timer = setInterval(() => setNow(Date.now()), 1000)
    return () => clearInterval(timer)
  }, [isOver])
  return <time className="tnum">{callLength(Math.max(0, now - Date.parse(since)) / 1000)}</time>
}

/** The newest line stands at the foot. Whoever has scrolled up stays there. */
function Talk({ call, lines }: { call: AnsweredCall; lines: TranscriptLine[] }) {
  const scroller = useRef<HTMLDivElement>(null)
  const isAtFoot = useRef(true)
  useLayoutEffect(() => {
    if (isAtFoot.current) scroller.current?.scrollTo({ top: scroller.current.scrollHeight })
  }, [lines])
  const { agent } = leaderOf(call.metadata)
  return (
    <div
      ref={scroller}
      className="flex min-h-0 flex-1 flex-col overflow-y-auto"
      onScroll={({ currentTarget: { scrollHeight, scrollTop, clientHeight } }) => {
        isAtFoot.current = scrollHeight - scrollTop - clientHeight < 40
      }}
    >
      <ol aria-live="polite" className="mx-auto mt-auto grid w-full max-w-read gap-6 px-4 py-6 md:px-6">
        {lines.map((line, index) => (
          <TranscriptBubble
            key={`${index} ${line.timestamp}`}
            {...line}
            agent={agent}
            caller={nameOfCaller(call)}
            callerPicture={call.contact?.avatar_url}
          />
        ))}
      </ol>
    </div>
  )
}
