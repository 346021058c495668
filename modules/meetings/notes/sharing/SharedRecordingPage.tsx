import { useMutation, useQuery } from '@tanstack/react-query'
import { BookmarkPlus, Check, Download } from 'lucide-react'
import { useState } from 'react'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { SpeakerTurn } from '~/packages/core/meetings/recording'
import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { localText } from '~/packages/db/textStore'
import { keptRecordingKey, sharedNotesAddress } from '~/modules/meetings/services/recordingAddress'
import { clockText } from '~/shared/recording/clockText'
import { fixWebmDuration } from '~/shared/recording/fixWebmDuration'
import { CustomerFrame } from '~/shared/sharing/CustomerFrame'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { useRefusal } from '~/shared/sharing/useRefusal'
import { Button } from '~/shared/ui/Button'
import { ErrorState } from '~/shared/ui/ErrorState'
import { Skeleton } from '~/shared/ui/Skeleton'
import { writeTranscript } from '~/modules/meetings/notes/detail/exports'
import { createPlayer, type Player, usePlayer } from '~/shared/recording/player'
import { PlayerBar } from '~/modules/meetings/notes/detail/PlayerBar'
import { ReportText } from '~/modules/meetings/notes/detail/ReportText'
import type { Report } from '~/modules/meetings/notes/detail/sessionReports'

type Shared = WorkspaceSigns & {
  title: string | null
  text: string | null
  edited_text: string | null
  speakers: SpeakerTurn[] | null
  summary: string | null
  /** Of a session, the latest first. */
  reports: Pick<Report, 'report_id' | 'content'>[] | null
  created_at: string
  duration_seconds: number | null
  is_film: boolean
  media: string | null
  poster: string | null
  workspace: string
  color: string | null
  /** Among the recordings of whoever looks. */
  is_kept: boolean
  /** Proves that they were let in. */
  pass: string
}

const ask = <Answer,>(body: object) => callAsVisitor<Answer>('/functions/v1/notetaker-shared-recording', body)

/** As a file, without the buttons of an editor. */
function exportTranscript(recording: Shared, format: 'md' | 'txt'): void {
  const { name, type, content } = writeTranscript(recording, format)
  const link = document.createElement('a')
  link.href = URL.createObjectURL(new Blob([content], { type }))
  link.download = name
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 10_000)
}

type Props = { access: LinkAccess; onRefused: () => void }

/** The player on top, and what was said below it. */
export function SharedRecordingPage({ access, onRefused }: Props) {
  const { t } = useTranslation('notes')
  const shared = useQuery({
    queryKey: ['shared-recording', access],
    queryFn: () => ask<Shared>({ ...access, action: 'view' }),
    // Each reading counts as a view.
    staleTime: Infinity,
    gcTime: Infinity,
    retry: false,
    refetchOnWindowFocus: false,
    refetchOnReconnect: false,
  })
  const isRefused = useRefusal(shared.error, onRefused)
  if (shared.data) return <OpenedRecording recording={shared.data} />
  return shared.isError && !isRefused ? (
    <ErrorState title={t('shared.failed', 'Failed to load shared recording')} onRetry={() => void shared.refetch()} />
  ) : (
    <Skeleton rows={8} />
  )
}

function OpenedRecording({ recording }: { recording: Shared }) {
  const { t, i18n } = useTranslation('notes')
  const [player] = useState(createPlayer)
  const { title, created_at, duration_seconds, summary, speakers, workspace, media, is_film, poster } = recording
  const name = title || t('shared.untitled', 'Meeting recording')
  const turns = (speakers ?? []).filter(({ text }) => text)
  const text = recording.edited_text || recording.text
  const file = { src: media ?? undefined, ref: player.attach, preload: 'metadata' } as const
  const mend = (event: { currentTarget: HTMLMediaElement }) => fixWebmDuration(event.currentTarget)
  return (
    <CustomerFrame title={name} workspace={{ ...recording, name: workspace }}>
      <main className="mx-auto w-full max-w-read px-4 pt-6 pb-16 md:px-6">
        <h1 dir="auto" className="heading text-2xl wrap-anywhere">
          {name}
        </h1>
        <p className="mt-1 text-sm text-muted-foreground">
          {new Date(created_at).toLocaleDateString(i18n.language, { dateStyle: 'long' })}
          {duration_seconds !== null && <> · {clockText(duration_seconds * 1000)}</>}
        </p>
        <div className="mt-4 flex flex-wrap items-center gap-2">
          {text && (
            <>
              <Button icon={Download} onClick={() => exportTranscript(recording, 'txt')}>
                {t('shared.text', 'Download text')}
              </Button>
              <Button variant="ghost" onClick={() => exportTranscript(recording, 'md')}>
                Markdown
              </Button>
            </>
          )}
          <KeepButton recording={recording} />
        </div>
        {media && (
          <div className="sticky top-0 z-sticky -mx-4 mt-4 border-b bg-background px-4 md:-mx-6 md:px-6">
            {is_film ? (
              // What is said stands below as text.
              // oxlint-disable-next-line jsx-a11y/media-has-caption
              <video
                {...file}
                onLoadedMetadata={mend}
                poster={poster ?? undefined}
                playsInline
                className="mt-2 aspect-video max-h-[40dvh] max-w-full rounded-md bg-black"
              />
            ) : (
              // oxlint-disable-next-line jsx-a11y/media-has-caption
              <audio {...file} onLoadedMetadata={mend} />
            )}
            <PlayerBar player={player} turns={speakers} seconds={duration_seconds} />
          </div>
        )}
        {summary && (
          <p dir="auto" className="mt-6 text-lg wrap-anywhere">
            {summary}
          </p>
        )}
        {recording.reports?.map(({ report_id, content }) => (
          <section key={report_id} className="mt-6 grid gap-2 border-s-2 ps-4">
            <ReportText content={content} />
          </section>
        ))}
        {turns.length > 0 ? (
          <ol className="mt-8 grid gap-6">
            {turns.map((turn, index) => (
              <Turn
                key={`${turn.start} ${index}`}
                turn={turn}
                isSame={turns[index - 1]?.speaker === turn.speaker}
                player={player}
                canPlay={media !== null}
              />
            ))}
          </ol>
        ) : (
          <p dir="auto" className="mt-8 text-lg wrap-anywhere whitespace-pre-wrap">
            {text || (
              <span className="text-muted-foreground">{t('noText', 'There is no text for this recording')}</span>
            )}
          </p>
        )}
      </main>
    </CustomerFrame>
  )
}

type TurnProps = { turn: SpeakerTurn; isSame: boolean; player: Player; canPlay: boolean }

function Turn({ turn: { speaker, text, start, end }, isSame, player, canPlay }: TurnProps) {
  const { t } = useTranslation('notes')
  const isCurrent = usePlayer(player, () => player.time() > 0 && player.time() >= start && player.time() < end)
  const time = clockText(start * 1000)
  return (
    <li className={isSame ? '-mt-3' : undefined}>
      <p className="flex items-center gap-2 text-sm">
        {!isSame && <span className="font-medium">{speaker}</span>}
        {canPlay && (
          <button
            type="button"
            aria-label={t('shared.playFrom', 'Play from {{time}}', { time })}
            onClick={() => player.seek(start)}
            className="tnum touch-target relative rounded-xs text-muted-foreground hover:text-foreground"
          >
            {time}
          </button>
        )}
      </p>
      <p
        dir="auto"
        className={isCurrent ? 'mt-1 rounded-sm bg-primary-soft text-lg wrap-anywhere' : 'mt-1 text-lg wrap-anywhere'}
      >
        {text}
      </p>
    </li>
  )
}

/** For whoever is signed in: the recording then stands among those that were shared with them. */
function KeepButton({ recording }: { recording: Shared }) {
  const { t } = useTranslation('notes')
  const saveSharedToMyMeetings = useMutation({
    mutationFn: () => ask<{ saved: true }>({ action: 'save', pass: recording.pass }),
    onSuccess: () => localText.set(keptRecordingKey, 'yes'),
    meta: { tellsFailure: true },
  })
  if (!getOmnarSession()?.omnar_access_token || recording.is_kept) return null
  if (saveSharedToMyMeetings.isSuccess)
    return (
      <output className="flex items-start gap-2 text-sm">
        <Check size={16} className="mt-0.5 shrink-0 text-green-text" aria-hidden />
        <span>
          <span className="font-medium">{t('shared.saved', 'Saved to your Meetings')}</span>
          <a href={sharedNotesAddress} className="block text-muted-foreground underline-offset-2 hover:underline">
            {t('shared.savedWhere', 'Find it under Meeting notes → Recordings → "Shared with me".')}
          </a>
        </span>
      </output>
    )
  return (
    <>
      <Button
        icon={BookmarkPlus}
        loading={saveSharedToMyMeetings.isPending}
        onClick={() => saveSharedToMyMeetings.mutate()}
      >
        {t('shared.save', 'Save to your Meetings')}
      </Button>
      {saveSharedToMyMeetings.isError && (
        <span role="alert" className="text-sm text-red-text">
          {t('shared.notSaved', "Couldn't save to your Meetings")}
        </span>
      )}
    </>
  )
}
