/*
 * A small badge at the foot of the page that follows a recording through saving and processing to
 * done or error, and then fades. The stage comes in as a prop, the progress from the recorder
 * state. As the stage is also the key, each change of it mounts a new Stage, so isGone begins at
 * false again and a faded badge comes back for the next recording.
 */
import { Check, LoaderCircle } from 'lucide-react'
import { useEffect, useState } from 'react'
import { createPortal } from 'react-dom'
import { type PipelineStage, useRecorder } from '~/modules/meetings/services/recorder/recorderState'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

/**
 * Milliseconds for done; an error stays twice as long, 8000, to leave more time for reading.
 */
const staysFor = 4000

/** How far the recording is that was just made, until a moment after it is done. */
export const SaveStageBadge = ({ stage }: { stage: PipelineStage }) =>
  stage === 'idle' ? null : <Stage key={stage} stage={stage} />

function Stage({ stage }: { stage: Exclude<PipelineStage, 'idle'> }) {
  const { t } = useTranslation('notes')
  const progress = useRecorder((recorder) => recorder.progress)
  const [isGone, setGone] = useState(false)
  useEffect(() => {
    // Saving and processing get no timer, because they last until the stage changes.
    if (stage !== 'done' && stage !== 'error') return
    const timer = setTimeout(() => setGone(true), stage === 'done' ? staysFor : 2 * staysFor)
    return () => clearTimeout(timer)
  }, [stage])
  const words = {
    saving: t('saving', 'Saving…'),
    processing: t('processing', 'Processing…'),
    done: t('processed', 'Processing complete'),
    error: t('processingFailed', 'Processing failed'),
  }
  // Exactly 0 and exactly 1 give no text; 0.426 gives "43 %".
  const percent = stage === 'saving' && progress > 0 && progress < 1 ? `${Math.round(progress * 100)} %` : ''
  // When its time is up the badge is made transparent and hidden from screen readers but stays in
  // the page, since a removed element could not fade.
  return createPortal(
    <output
      aria-hidden={isGone}
      className={classes(
        'on-ink pointer-events-none fixed bottom-[max(5rem,calc(1.5rem+var(--shell-tabbar-h,0px)))] left-1/2 z-toast flex -translate-x-1/2 items-center gap-2 rounded-full px-3 py-1.5 text-sm shadow-lg transition-opacity duration-slow',
        isGone && 'opacity-0',
      )}
    >
      {(stage === 'saving' || stage === 'processing') && (
        <LoaderCircle size={14} className="animate-spin" aria-hidden />
      )}
      {stage === 'done' && <Check size={14} className="text-green-text" aria-hidden />}
      {words[stage]}
      <span className="tnum text-muted-foreground">{percent}</span>
    </output>,
    document.body,
  )
}
