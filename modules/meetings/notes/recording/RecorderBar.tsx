/*
 * The bar for a running recording, with time, sound level, pause and stop, and a panel of words
 * and promises above it. It reads from the recorder state and sends the person's wishes to
 * recorderActions, so the recording itself does not depend on what is held here. Two guards are
 * switched on while the phase is not none, and a step back that the first one holds up is settled
 * in the ConfirmDialog.
 */
import { NotebookPen } from 'lucide-react'
import { useEffect, useState } from 'react'
import { LevelBars, levelOf } from '~/modules/meetings/services/devices/LevelBars'
import { measureEnergy } from '~/modules/meetings/services/media/speaking'
import { recorderActions } from '~/modules/meetings/services/recorder/recorder'
import { currentRecorder, elapsedOf, useRecorder } from '~/modules/meetings/services/recorder/recorderState'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { RecordingBarFrame } from '~/shared/recording/RecordingBarFrame'
import { useFilmGuard } from '~/shared/recording/useFilmGuard'
import { ConfirmDialog } from '~/shared/ui/ConfirmDialog'
import { IconButton } from '~/shared/ui/IconButton'
import { NameMentionPrompts } from './NameMentionPrompts'
import { RecorderPanel } from './RecorderPanel'
import { useRecordingLeaveGuard } from './useRecordingLeaveGuard'

/**
 * The limit lies just under 48rem: at 16 pixels per rem a window of 767 pixels matches and one of
 * 768 does not.
 */
const isPhone = () => window.matchMedia('(max-width: 47.99rem)').matches

/** The recorder over every page: time and level, and on demand the words and promises as they come. */
export function RecorderBar() {
  const { t } = useTranslation('notes')
  const phase = useRecorder((recorder) => recorder.phase)
  const isSession = useRecorder(({ about }) => about?.client !== undefined)
  // Without the right to contribute to crm the prompts for notes about people stay switched off,
  // even in a session with a client.
  const mayNote = useModuleAccess().canAccess('crm', 'contribute')
  // On phones it would cover half of the page.
  const [isOpen, setOpen] = useState(() => !isPhone())
  const guard = useRecordingLeaveGuard(phase !== 'none')
  useFilmGuard(phase !== 'none')
  const elapsed = useElapsed()
  const isPaused = phase === 'paused'
  return (
    <>
      <RecordingBarFrame
        isPaused={isPaused}
        elapsed={elapsed}
        onTurn={isPaused ? recorderActions.resume : recorderActions.pause}
        onStop={recorderActions.stop}
        above={isOpen && <RecorderPanel onClose={() => setOpen(false)} />}
      >
        <Level />
        <IconButton
          icon={NotebookPen}
          aria-pressed={isOpen}
          label={isOpen ? t('hideWords', 'Hide what is said') : t('showWords', 'Show what is said')}
          onClick={() => setOpen(!isOpen)}
        />
      </RecordingBarFrame>
      <NameMentionPrompts enabled={isSession && mayNote} />
      <ConfirmDialog
        isOpen={guard.state === 'blocked'}
        title={t('leaveTitle', 'Go back while you are recording?')}
        text={t(
          'leaveText',
          'The recording goes on while you are on other pages here. It ends when you leave the application.',
        )}
        action={t('goBack', 'Go back')}
        danger={false}
        onConfirm={guard.proceed}
        onClose={guard.reset}
      />
    </>
  )
}

function useElapsed(): number {
  // Asks for the state at the moment of the call. The timer is set up once and would otherwise
  // hold on to the recording of the first render. Without a recording the time is 0.
  const read = () => {
    const { about } = currentRecorder()
    return about ? elapsedOf(about) : 0
  }
  // Handed over uncalled, so React runs it for the first render only, and a bar that appears late
  // shows the right time at once.
  const [elapsed, setElapsed] = useState(read)
  useEffect(() => {
    // Four readings a second, so that a new second shows about 250 ms late at most while the page
    // is in view.
    const timer = setInterval(() => setElapsed(read()), 250)
    return () => clearInterval(timer)
  }, [])
  return elapsed
}

/**
 * A component of its own, so that a new level renders these bars again and not the whole recorder
 * bar.
 */
function Level() {
  const sound = useRecorder((recorder) => recorder.sound)
  const [level, setLevel] = useState(0)
  // What measureEnergy returns is handed to React as the cleanup, which runs when sound changes or
  // the bars go away.
  useEffect(() => sound && measureEnergy(sound, (energy) => setLevel(levelOf(energy))), [sound])
  return <LevelBars level={level} />
}
