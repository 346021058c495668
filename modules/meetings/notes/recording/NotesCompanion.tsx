/*
 * Shows the bar of a running recording and the badge of the latest one, and looks for recordings
 * still kept in this browser. The bar and the badge are loaded only when the recorder state calls
 * for them. Beside them useLostRecordings lists what is kept, leaves out what belongs elsewhere or
 * was answered, and offers the rest in toasts whose button hands the recording to saveRecording.
 */
import { Suspense, useEffect } from 'react'
import { elapsedOf, type RecordingAbout, useRecorder } from '~/modules/meetings/services/recorder/recorderState'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { KeptCall } from '~/shared/recording/recordCall'
import { clockText } from '~/shared/recording/clockText'
import { isLost } from '~/shared/recording/holdRecording'
import { keptRecordings } from '~/shared/recording/keptRecordings'
import { showToast } from '~/shared/ui/showToast'

const RecorderBar = lazyPart(() => import('./RecorderBar').then((file) => file.RecorderBar))
const SaveStageBadge = lazyPart(() => import('./SaveStageBadge').then((file) => file.SaveStageBadge))

/** Accompanies a recording from page to page, and finds those that a lost page has left behind. */
export function NotesCompanion() {
  const isRecording = useRecorder(({ about }) => about !== undefined && !about.meetingId)
  const latest = useRecorder(({ latestId, stages }) => latestId && stages.get(latestId))
  useLostRecordings()
  return (
    <Suspense fallback={null}>
      {isRecording && <RecorderBar />}
      {latest && <SaveStageBadge stage={latest} />}
    </Suspense>
  )
}

/** What the person was asked about since the page was loaded. The frame comes anew with each editor, the question does not. */
const answered = new Set<string>()

function useLostRecordings(): void {
  const { t } = useTranslation('notes')
  const userId = useUserId()
  useEffect(() => {
    if (!userId) return
    // Set by the cleanup, so that a search begun for an earlier user shows nothing more once its
    // effect has ended.
    let isOver = false
    const look = async () => {
      const all = await keptRecordings.list<RecordingAbout | KeptCall | { postId: string }>()
      if (all.length === 0) return
      const { saveRecording } = await import('~/modules/meetings/services/recorder/saveRecording')
      // The checks for callId and postId must stand first: they also narrow the type to
      // RecordingAbout, on which userId, elapsedOf and saveRecording rely.
      for (const { id, about } of all) {
        // The telephone and short videos look after their own.
        if ('callId' in about || 'postId' in about || about.userId !== userId || answered.has(id)) continue
        // The quick checks are done before this one, which has to be awaited. isOver is read after
        // the wait, since the cleanup may have run in the meantime.
        if (!(await isLost(id)) || isOver) continue
        const minutes = clockText(elapsedOf(about, about.endedAt))
        showToast({
          id: `lost ${id}`,
          kind: 'info',
          title: t('lostTitle', 'A recording of {{length}} was not saved', { length: minutes }),
          text: t('lostText', 'The page was closed while you recorded. It is still in this browser.'),
          action: { label: t('saveNow', 'Save it'), onClick: () => void saveRecording(about) },
          closeLabel: t('later', 'Later'),
          duration: 3_600_000,
          // The id is marked on closing, not on showing, so a toast that went away with its frame
          // can be offered again by the next run.
          onClose: () => answered.add(id),
        })
      }
    }
    look().catch((error: unknown) => console.warn('[recorder] nothing found:', error))
    return () => void (isOver = true)
  }, [userId, t])
}
