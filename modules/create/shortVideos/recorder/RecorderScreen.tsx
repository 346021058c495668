import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useState, type KeyboardEvent } from 'react'
import { flushSync } from 'react-dom'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { deviceFilmsQuery, forgetFilm, keepFilm, type DeviceFilm } from '~/modules/create/shortVideos/film/deviceFilms'
import { withoutCaptions } from '~/modules/create/shortVideos/film/plainVideo'
import type { ContentSuggestion } from '~/modules/create/shortVideos/posts'
import { changePost, postQuery } from '~/modules/create/shortVideos/postsData'
import { finishVideoToast } from '~/modules/create/shortVideos/progress/gamifiedToast'
import { usePostInView } from '~/modules/create/shortVideos/usePostInView'
import type { Json } from '~/packages/db/database.types'
import { readMediaFacts } from '~/shared/recording/mendRecording'
import { EmptyState } from '~/shared/ui/EmptyState'
import { InkWindow } from '~/shared/ui/InkWindow'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { CameraQuestion } from './CameraQuestion'
import { CameraStage } from './CameraStage'
import { cleanTeleprompterScript } from './cleanTeleprompterScript'
import { keepTake } from './keepTake'
import { RecorderTools } from './RecorderTools'
import { TakeClock } from './TakeButtons'
import { TakeReview } from './TakeReview'
import { canRecord, useCamera } from './useCamera'
import { speeds, useRecorderSettings } from './useRecorderSettings'
import { useTakeGuard } from './useTakeGuard'
import { useTaking, type Take } from './useTaking'

/** What comes after a take, which may end without a connection. */
const fetchWhatFollows = () =>
  Promise.all([
    import('~/modules/create/shortVideos/film/VideoPreviewScreen'),
    import('~/modules/create/shortVideos/film/filmWriter'),
    import('mediabunny'),
  ]).catch(() => undefined)

/** Films the person who speaks a post, with the words beside the lens. */
export function RecorderScreen({ id, onBack }: { id: string; onBack: () => void }) {
  const { t } = useTranslation('glinto')
  useEffect(() => void fetchWhatFollows(), [])
  const post = useQuery(postQuery(id))
  const films = useQuery(deviceFilmsQuery(id))
  if (post.data && !films.isPending)
    return <Recorder key={id} post={post.data} found={films.data?.take ?? undefined} onBack={onBack} />
  return (
    <InkWindow
      title={t('recorder.record', 'Record')}
      backLabel={t('recorder.back', 'Back to the idea')}
      onClose={onBack}
    >
      <QueryView query={post} errorTitle={t('post.notLoaded', 'Could not load the script. Please try again.')}>
        {(found) => !found && <EmptyState title={t('post.gone', 'This post no longer exists')} />}
      </QueryView>
    </InkWindow>
  )
}

/** The text while it is read: a correction shows at once, and is stored beside it. */
function useScript(post: ContentSuggestion) {
  const { t } = useTranslation('glinto')
  const queryClient = useQueryClient()
  const [script, setScript] = useState(post.script_content ?? '')
  const save = useMutation({
    mutationFn: (script_content: string) => changePost(post.id, { script_content }),
    meta: { failureTitle: t('post.notSaved', 'The post could not be saved') },
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['glinto-posts'] }),
  })
  return {
    script,
    correct(next: string) {
      if (next === script) return
      setScript(next)
      save.mutate(next)
    },
  }
}

/** What becomes of a take: it is kept, or another one takes its place. */
function useTakeInHand(about: DeviceFilm, found: Blob | undefined, captions: Json) {
  const { t } = useTranslation('glinto')
  const queryClient = useQueryClient()
  const [take, setTake] = useState<Take | undefined>(found && { film: found, why: 'broken' })
  /** Once it is kept or given up nothing is lost by leaving. */
  const [isSettled, setSettled] = useState(false)
  /** How much of it is written, while it is kept. */
  const [progress, setProgress] = useState<number>()
  const settle = async () => {
    await queryClient.invalidateQueries({ queryKey: ['glinto-device-films', about.postId] })
    flushSync(() => setSettled(true))
  }
  /** Another film has other words. */
  const forgetCaptions = () =>
    captions === null
      ? undefined
      : changePost(about.postId, { caption_data: withoutCaptions(captions) }).catch((error: unknown) =>
          console.warn('[recorder]', error),
        )
  const tellNotKept = (error: unknown) => {
    showToast({ kind: 'error', title: t('recording:notTaken', 'The recording could not be saved. It is still here.') })
    throw error
  }
  return {
    take,
    isSettled,
    progress,
    setTake(next: Take | undefined) {
      setTake(next)
      if (!next)
        showToast({ kind: 'info', title: t('recording:tooShort', 'You stopped before anything was recorded.') })
    },
    async keep(film: Blob) {
      setProgress(0)
      await keepTake(about, film, setProgress)
        .catch(tellNotKept)
        .finally(() => setProgress(undefined))
      await forgetCaptions()
      await settle()
      finishVideoToast()
    },
    async giveUp() {
      await forgetFilm(about.postId, 'take').catch(() => undefined)
      await settle()
    },
    async takeAgain() {
      setTake(undefined)
      await forgetFilm(about.postId, 'take').catch(() => undefined)
    },
    /** A film that was there already. */
    async use(film: File) {
      const facts = await readMediaFacts(film)
      if (!facts?.hasPicture) {
        showToast({ kind: 'error', title: t('recorder.noFilm', 'This file can’t be played as a video here') })
        return false
      }
      await keepFilm({ ...about, kind: 'film' }, film).catch(tellNotKept)
      await Promise.all([forgetFilm(about.postId, 'before'), forgetFilm(about.postId, 'plain'), forgetCaptions()])
      await settle()
      finishVideoToast()
      return true
    },
  }
}

const fasterBy: Record<string, number> = { ArrowUp: 1, ArrowRight: 1, ArrowDown: -1, ArrowLeft: -1 }
const ownsKeys = 'input, textarea, video, [role="radio"], [role="combobox"]'

function Recorder({ post, found, onBack }: { post: ContentSuggestion; found?: Blob; onBack: () => void }) {
  const { t } = useTranslation('glinto')
  const { showFilm } = usePostInView()
  const about = { postId: post.id, headline: post.headline, userId: useUserId(), workspaceId: useWorkspaceId() }
  const { settings, saveSettings } = useRecorderSettings()
  const { script, correct } = useScript(post)
  const hand = useTakeInHand({ ...about, kind: 'take' }, found, post.caption_data)
  const camera = useCamera(settings.camera, canRecord() && !hand.take)
  const taking = useTaking({ ...about, kind: 'take' }, camera.stream, hand.setTake)
  const { phase } = taking
  const isTaking = phase === 'running' || phase === 'paused'

  useTakeGuard((isTaking || hand.take !== undefined) && !hand.isSettled, {
    onAsk: () => phase === 'running' && taking.pause(),
    async keep() {
      const take = hand.take ?? (await taking.finish())
      if (!take) return
      // It stays in view where there is no room to keep it.
      hand.setTake(take)
      await hand.keep(take.film)
    },
    async discard() {
      await taking.finish()
      await hand.giveUp()
    },
  })
  const toggle = () => (phase === 'ready' ? taking.start(settings.countdown) : taking.stop())
  const press = (event: KeyboardEvent) => {
    const target = event.target as HTMLElement
    const faster = fasterBy[event.key]
    if (hand.take || target.closest(ownsKeys)) return
    if (event.key === ' ' && !target.closest('button') && camera.stream) {
      event.preventDefault()
      toggle()
    } else if (faster && !target.closest('[role="slider"]')) {
      event.preventDefault()
      const speed = Math.min(speeds.max, Math.max(speeds.min, settings.speed + faster * speeds.step))
      saveSettings({ ...settings, speed })
    }
  }
  return (
    <InkWindow
      title={post.headline}
      backLabel={t('recorder.back', 'Back to the idea')}
      note={<TakeClock taking={taking} />}
      onKeyDown={press}
      onClose={onBack}
      tools={
        !hand.take && (
          <RecorderTools
            {...{ script, settings, taking }}
            stream={camera.stream}
            onChange={saveSettings}
            onScript={(next) => {
              correct(next)
              // Phones may take the camera away while somebody types. A take that is only paused keeps its own.
              if (phase === 'ready' && camera.isOn) camera.restart()
            }}
          />
        )
      }
    >
      {hand.take ? (
        <TakeReview
          take={hand.take}
          progress={hand.progress}
          onAgain={hand.takeAgain}
          onKeep={async () => {
            if (hand.take) await hand.keep(hand.take.film)
            showFilm(post.id, true)
          }}
        />
      ) : (
        <CameraStage
          stream={camera.stream}
          text={cleanTeleprompterScript(script)}
          {...{ settings, taking }}
          onToggle={toggle}
          question={
            <CameraQuestion
              failure={canRecord() ? camera.failure : 'missing'}
              isOpening={camera.isOpening}
              onAllow={camera.restart}
              onFilm={(film) => void hand.use(film).then((isUsed) => isUsed && showFilm(post.id, true))}
            />
          }
        />
      )}
    </InkWindow>
  )
}
