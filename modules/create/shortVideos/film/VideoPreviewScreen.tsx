import { useQuery, useQueryClient } from '@tanstack/react-query'
import { ArrowLeft, AudioLines, Captions, Clapperboard, Scissors, Share2, Video } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useNavigate } from 'react-router'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSavedCaptions } from '~/modules/create/shortVideos/captions/useSavedCaptions'
import { CopyButton } from '~/modules/create/shortVideos/post/CopyButton'
import { ScriptPreview } from '~/modules/create/shortVideos/post/ScriptPreview'
import type { ContentSuggestion } from '~/modules/create/shortVideos/posts'
import { postQuery } from '~/modules/create/shortVideos/postsData'
import { captionFor, useHashtagSet, wordsFor } from '~/modules/create/shortVideos/sharing/hashtags'
import { SocialShareModal } from '~/modules/create/shortVideos/sharing/SocialShareModal'
import { usePostInView } from '~/modules/create/shortVideos/usePostInView'
import { sendRecordingToVideoEditor } from '~/modules/videos/services/sendRecordingToVideoEditor'
import { failureText } from '~/shared/notices/showFailure'
import { readMediaFacts } from '~/shared/recording/mendRecording'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Progress } from '~/shared/ui/Progress'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { Skeleton } from '~/shared/ui/Skeleton'
import { formatFileSize, largestFilm } from './compression'
import type { TimeRange } from './cuts'
import { DeviceFilmPlayer, StoredFilmPlayer } from './FilmPlayer'
import { TrimDialog } from './TrimDialog'
import { useCompression } from './useCompression'
import { useFilm, type PostFilm } from './useFilm'
import { useFilmToShare, useShareComplete } from './useFilmSharing'

const DenoiseSheet = lazyPart(() =>
  import('~/modules/create/shortVideos/sound/DenoiseSheet').then((file) => file.DenoiseSheet),
)
const AutoTrimSheet = lazyPart(() =>
  import('~/modules/create/shortVideos/sound/AutoTrimSheet').then((file) => file.AutoTrimSheet),
)

/** The film of a post, and what can be done with it. */
export function VideoPreviewScreen({ id, onBack }: { id: string; onBack: () => void }) {
  const { t } = useTranslation('glinto')
  const query = useQuery(postQuery(id))
  return (
    <div className="mx-auto max-w-page pb-10">
      <Button variant="ghost" icon={ArrowLeft} onClick={onBack}>
        {t('common:back', 'Back')}
      </Button>
      <QueryView query={query} errorTitle={t('post.notLoaded', 'Could not load the script. Please try again.')}>
        {(post) =>
          post ? <Preview key={id} post={post} /> : <EmptyState title={t('post.gone', 'This post no longer exists')} />
        }
      </QueryView>
    </div>
  )
}

/** Film and length for the trimmer, after a smaller film was made where that is necessary. */
function useTrimming(film: PostFilm, compress: (film: Blob) => Promise<Blob | undefined>) {
  const { t } = useTranslation('glinto')
  const [opened, setOpened] = useState<{ film: Blob; duration: number }>()
  return {
    opened,
    close: () => setOpened(undefined),
    async open() {
      const found = await film.readPlain().catch(() => undefined)
      let ready = found
      if (found && found.size > largestFilm && !isNativeShell()) {
        const isWanted = await askToConfirm({
          title: t('preview.compressTitle', 'Compress the video first?'),
          text: t(
            'preview.compressText',
            'It has {{size}}, which is too much to work on here. About 25 MB is enough for every network.',
            { size: formatFileSize(found.size) },
          ),
          action: t('preview.compress', 'Compress'),
          danger: false,
        })
        if (!isWanted) return
        ready = await compress(found)
        if (!ready) return
      }
      const duration = ready && (await readMediaFacts(ready))?.seconds
      if (ready && duration && Number.isFinite(duration)) return setOpened({ film: ready, duration })
      const title = t('preview.couldNotLoadDuration', 'Could not load video duration. Try again in a moment.')
      showToast({ kind: 'error', title })
    },
  }
}

function useVideoEditor(post: ContentSuggestion, film: PostFilm) {
  const { t } = useTranslation('glinto')
  const navigate = useNavigate()
  return async () => {
    try {
      const content = await film.read()
      if (!content) throw new Error('There is no film')
      // The editor copies it, and the page keeps the address until then.
      await sendRecordingToVideoEditor({ url: URL.createObjectURL(content), title: post.headline }, navigate)
    } catch (error) {
      const title = t('preview.notOpened', 'The video could not be opened in the video editor')
      showToast({ kind: 'error', title, text: failureText(error) })
    }
  }
}

/** Puts a film in the place of another, from which something was cut out, and moves its captions along. */
function useReplacing(post: ContentSuggestion, film: PostFilm) {
  const queryClient = useQueryClient()
  return async (next: Blob, before: Blob, removed: TimeRange[]) => {
    const { cutSavedCaptions } = await import('~/modules/create/shortVideos/captions/cutSaved')
    // First the captions: a film that does not fit them would go out without their bleeps.
    const restoreCaptions = await cutSavedCaptions(queryClient, post, removed)
    await film.keep(next).catch(async (error: unknown) => {
      await restoreCaptions()
      throw error
    })
    return async () => {
      await restoreCaptions()
      await film.keep(before)
    }
  }
}

type SoundProps = { film: PostFilm; isBusy: boolean; onCut: ReturnType<typeof useReplacing> }

/** What can be done with the sound of a film. */
function SoundMenu({ film, isBusy, onCut }: SoundProps) {
  const { t } = useTranslation('glinto')
  const [sheet, setSheet] = useState<'clean' | 'silences'>()
  const close = () => setSheet(undefined)
  return (
    <>
      <DropdownMenu
        trigger={
          <Button icon={AudioLines} disabled={isBusy}>
            {t('sound.title', 'Sound')}
          </Button>
        }
        entries={[
          { label: t('sound.clean', 'Clean up'), icon: AudioLines, onSelect: () => setSheet('clean') },
          { label: t('sound.silences', 'Cut silences'), icon: Scissors, onSelect: () => setSheet('silences') },
        ]}
      />
      {sheet && (
        <Suspense>
          {sheet === 'clean' ? (
            <DenoiseSheet film={film} onClose={close} />
          ) : (
            <AutoTrimSheet film={film} onCut={onCut} onClose={close} />
          )}
        </Suspense>
      )}
    </>
  )
}

function Preview({ post }: { post: ContentSuggestion }) {
  const { t } = useTranslation('glinto')
  const { record, caption: openCaptions } = usePostInView()
  const tags = useHashtagSet()
  const film = useFilm(post)
  const compression = useCompression(film)
  const trimming = useTrimming(film, compression.compress)
  const captions = useSavedCaptions(post, film)
  const sharing = useFilmToShare(captions.readForOthers, film.rewrite)
  const complete = useShareComplete(post, film)
  const edit = useVideoEditor(post, film)
  const caption = captionFor(post, tags)
  const label = t('preview.film', 'Video of this post')
  const isBusy = compression.progress !== undefined
  const replace = useReplacing(post, film)
  if (!film.isPending && !film.hasFilm)
    return (
      <EmptyState
        icon={Video}
        title={t('preview.none', 'This post has no video yet')}
        actions={
          <Button variant="primary" icon={Video} onClick={() => record(post.id)}>
            {t('recorder.record', 'Record')}
          </Button>
        }
      />
    )
  return (
    <article className="flex flex-wrap justify-center gap-x-12 gap-y-8 pt-3">
      <div className="grid content-start justify-items-center gap-4">
        {film.film ? (
          <DeviceFilmPlayer film={film.film} label={label} />
        ) : film.src ? (
          <StoredFilmPlayer src={film.src} poster={film.poster} label={label} />
        ) : (
          <Skeleton size="panel" />
        )}
        {compression.progress && (
          <div className="grid w-full gap-1.5 text-sm text-muted-foreground">
            <Progress label={t('preview.compressingVideo', 'Compressing video...')} value={compression.progress.part} />
            {compression.progress.message}
          </div>
        )}
        {captions.wait && !isBusy && (
          <p className="max-w-80 text-sm text-muted-foreground">
            {t('captions.wait', 'Your captions are saved. They are burned in when you share.')}
          </p>
        )}
        {film.before && !isBusy && (
          <p className="flex max-w-80 flex-wrap items-center gap-2 text-sm text-red-text">
            {t('preview.silent', 'This video has lost its sound.')}
            <Button size="sm" loading={false} onClick={compression.restore}>
              {t('preview.restore', 'Use the video as it was')}
            </Button>
          </p>
        )}
        <div className="flex flex-wrap items-center justify-center gap-2">
          <Button icon={Scissors} loading={false} disabled={isBusy} onClick={trimming.open}>
            {t('trim.title', 'Trim')}
          </Button>
          <Button icon={Captions} disabled={isBusy} onClick={() => openCaptions(post.id)}>
            {t('captions.title', 'Captions')}
          </Button>
          <SoundMenu film={film} isBusy={isBusy} onCut={replace} />
          <Button icon={Clapperboard} loading={false} disabled={isBusy} onClick={edit}>
            {t('preview.edit', 'Edit video')}
          </Button>
          <Button variant="primary" icon={Share2} loading={false} disabled={isBusy} onClick={sharing.open}>
            {t('share.title', 'Share')}
          </Button>
        </div>
      </div>
      <div className="grid w-full max-w-120 min-w-0 content-start gap-6 lg:flex-1">
        <h2 className="heading text-2xl wrap-anywhere">{post.headline}</h2>
        {caption && (
          <section aria-labelledby="film-caption" className="grid gap-2">
            <div className="flex items-center justify-between gap-2">
              <h3 id="film-caption" className="text-sm font-semibold">
                {t('post.caption', 'Caption')}
              </h3>
              <CopyButton text={caption} />
            </div>
            <p className="text-base whitespace-pre-wrap wrap-anywhere">{caption}</p>
          </section>
        )}
        {post.script_content && (
          <section aria-labelledby="film-script" className="grid gap-2 border-t pt-5 max-lg:hidden">
            <h3 id="film-script" className="text-sm font-semibold">
              {t('post.script', 'Script')}
            </h3>
            <ScriptPreview script={post.script_content} />
          </section>
        )}
      </div>
      {trimming.opened && (
        <TrimDialog
          {...trimming.opened}
          onTrimmed={async (next, { start, end }) => {
            const { film: before, duration } = trimming.opened!
            const removed = [
              { start: 0, end: start },
              { start: end, end: duration },
            ]
            const undo = await replace(next, before, removed)
            const action = { label: t('common:undo', 'Undo'), onClick: () => void undo() }
            showToast({ title: t('trim.done', 'Video trimmed'), action })
          }}
          onClose={trimming.close}
        />
      )}
      {sharing.film && (
        <SocialShareModal
          media={sharing.film}
          title={post.headline}
          contentType="video"
          wordsFor={(network) => wordsFor(post, tags, network)}
          onComplete={() => void complete()}
          onClose={sharing.close}
        />
      )}
    </article>
  )
}
