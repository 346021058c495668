/*
 * Turns a recording into a list of turns and draws as many of them as are needed. The time of the
 * player decides which turn is current; that one is marked, kept in view while the sound plays,
 * and makes the drawn part grow if it lies further down. Corrections go from a turn through
 * useTranscriptChanges. Where there is no text at all, the steps or a reason stand in place of the
 * list.
 */
import { ArrowDown } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { SpeakerTurn } from '~/packages/core/meetings/recording'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { StageStatusList } from '~/modules/meetings/notes/StatusParts'
import type { MeetingRecording } from '~/modules/meetings/notes/recordings'
import { type Player, usePlayer } from '~/shared/recording/player'
import { TranscriptTurn } from './TranscriptTurn'
import { useTranscriptChanges } from './useTranscriptChanges'

type Props = { recording: MeetingRecording; player: Player; canEdit: boolean; onRunAgain?: () => void }

/** A long talk is drawn as far as somebody has read, or as the sound has come. */
const atOnce = 40

/**
 * If one turn has text, the speakers are returned whole, empty turns included: the index of a turn
 * is what a correction is saved under, so leaving some out would hit the wrong one.
 */
const turnsOf = ({ speakers, edited_text, text, duration_seconds }: MeetingRecording): SpeakerTurn[] => {
  if (speakers?.some((turn) => turn.text)) return speakers
  const whole = edited_text || text
  // A text without speakers becomes one nameless turn over the whole length. With no text either,
  // the empty list leads to NoText.
  return whole ? [{ speaker: '', text: whole, start: 0, end: duration_seconds ?? 0 }] : []
}

/** What was said, as a column to read: a click plays a sentence, the pencil corrects it. */
export function TranscriptView({ recording, player, canEdit, onRunAgain }: Props) {
  const { t } = useTranslation('notes')
  const { members } = useWorkspaceMembers()
  const turns = turnsOf(recording)
  const current = usePlayer(player, () => {
    const time = player.time()
    // Nothing is current until the player has started or been moved. After that it is the last
    // turn begun, with 0.05 seconds of leeway: for starts [0, 12.5, 30] and time 12.46, 12.51 has
    // passed 12.5 and turn 1 is current.
    return player.isPlaying() || time > 0 ? turns.findLastIndex(({ start }) => start <= time + 0.05) : -1
  })
  const isPlaying = usePlayer(player, player.isPlaying)
  const [drawn, setDrawn] = useState(atOnce)
  // Reaches ten turns past the current one, since a turn that is not drawn cannot be scrolled to:
  // with 40 drawn and turn 57 current, 67 are shown. Nothing current gives 9, and drawn wins.
  const count = Math.max(drawn, current + 10)
  const list = useRef<HTMLOListElement>(null)
  const end = useRef<HTMLLIElement>(null)
  const { isAway, comeBack } = useFollowedTurn(list, current, isPlaying)
  const { correct, rename } = useTranscriptChanges(recording.id)
  // Draws 40 more when the end marker comes within 1500 pixels. It grows from what is really
  // shown, so 40 drawn but 67 shown becomes 107. A fresh observer reports at once, so after each
  // change of count a marker that is still near asks for the next batch.
  useEffect(() => {
    // The marker is missing once all turns are drawn.
    if (!end.current) return
    const observer = new IntersectionObserver(
      ([entry]) => entry?.isIntersecting && setDrawn((before) => Math.max(before, count) + atOnce),
      { rootMargin: '1500px' },
    )
    observer.observe(end.current)
    return () => observer.disconnect()
  }, [count])

  // Has to stay below the hooks, which React needs in the same order on each render.
  if (turns.length === 0) return <NoText recording={recording} onRunAgain={onRunAgain} />
  return (
    <>
      <ol ref={list} className="mx-auto grid max-w-read gap-7 px-4 py-7 md:px-6">
        {turns.slice(0, count).map((turn, index) => (
          <TranscriptTurn
            key={index}
            index={index}
            turn={turn}
            face={members.find(({ display_name }) => display_name === turn.speaker)?.avatar_url}
            isSame={turns[index - 1]?.speaker === turn.speaker}
            isCurrent={index === current}
            player={player}
            onCorrect={canEdit && recording.speakers ? correct : undefined}
            onRename={canEdit && recording.speakers ? rename : undefined}
          />
        ))}
        {count < turns.length && <li ref={end} aria-hidden className="h-40" />}
      </ol>
      {isAway && (
        <div className="pointer-events-none sticky bottom-4 flex justify-center">
          <span className="pointer-events-auto rounded-md bg-card shadow-md">
            <Button icon={ArrowDown} onClick={comeBack}>
              {t('backToPlace', 'Back to the current place')}
            </Button>
          </span>
        </div>
      )}
    </>
  )
}

/** The text follows the voice until somebody scrolls. */
function useFollowedTurn(list: { current: HTMLElement | null }, current: number, isPlaying: boolean) {
  const [isAway, setAway] = useState(false)
  // Finds the turn by the data-turn that TranscriptTurn sets; if it is not drawn, nothing happens.
  const show = (block: ScrollLogicalPosition) =>
    list.current?.querySelector(`[data-turn="${current}"]`)?.scrollIntoView({ block, behavior: 'smooth' })
  // Listens for wheel and touch, not for scroll, because scrollIntoView causes scroll events too
  // and the list would then stop following by its own movement.
  useEffect(() => {
    // Scrolling while the sound rests does not count as going away.
    const leave = () => isPlaying && setAway(true)
    const box = list.current?.parentElement
    for (const event of ['wheel', 'touchmove'] as const) box?.addEventListener(event, leave, { passive: true })
    return () => {
      for (const event of ['wheel', 'touchmove'] as const) box?.removeEventListener(event, leave)
    }
  }, [list, isPlaying])
  // Runs when another turn becomes current. 'nearest' moves nothing as long as the turn is fully
  // in view.
  useEffect(() => {
    if (current < 0 || isAway) return
    list.current?.querySelector(`[data-turn="${current}"]`)?.scrollIntoView({ block: 'nearest', behavior: 'smooth' })
  }, [list, current, isAway])
  // Pausing hides the way back but does not forget it: when the sound goes on, it is offered again
  // until comeBack is called.
  return {
    isAway: isAway && isPlaying,
    // Takes up following again, and puts the turn in the middle of the view rather than at its
    // nearest edge.
    comeBack() {
      setAway(false)
      show('center')
    },
  }
}

/**
 * Open or failed steps come first, and a failed one offers another run. Otherwise the reason for
 * skipping is named, without a button; only a recording with no such reason gets an explanation
 * and, if onRunAgain is given, another try.
 */
function NoText({ recording, onRunAgain }: { recording: MeetingRecording; onRunAgain?: () => void }) {
  const { t } = useTranslation('notes')
  const { processing_status, skipped_reason } = recording
  // No status gives no steps, which leads past the list of steps to the empty state.
  const steps = Object.values(processing_status ?? {})
  if (steps.some((step) => step !== 'complete') && processing_status)
    return (
      <div className="mx-auto grid max-w-read justify-items-start gap-4 px-4 py-8 md:px-6">
        <StageStatusList status={processing_status} />
        {steps.includes('failed') && onRunAgain && <Button onClick={onRunAgain}>{t('runAgain', 'Run again')}</Button>}
      </div>
    )
  return (
    <EmptyState
      title={
        skipped_reason === 'too_short'
          ? t('tooShort', 'Too short to process')
          : skipped_reason
            ? t('noAudio', 'No audio')
            : t('noText', 'There is no text for this recording')
      }
      text={
        skipped_reason
          ? undefined
          : t('noTextWhy', 'Nothing wrote down what was said: the browser did not, and AI is not available here yet.')
      }
      actions={
        skipped_reason || !onRunAgain ? undefined : <Button onClick={onRunAgain}>{t('tryAgain', 'Try again')}</Button>
      }
    />
  )
}
