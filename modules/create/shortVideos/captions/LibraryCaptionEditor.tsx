import { useQuery, useQueryClient } from '@tanstack/react-query'
import { FileVideo } from 'lucide-react'
import { cleanTeleprompterScript } from '~/modules/create/shortVideos/recorder/cleanTeleprompterScript'
import { formatFileSize, largestFilm } from '~/modules/create/shortVideos/film/compression'
import { useCompression } from '~/modules/create/shortVideos/film/useCompression'
import { useFilm } from '~/modules/create/shortVideos/film/useFilm'
import type { ContentSuggestion } from '~/modules/create/shortVideos/posts'
import { postQuery } from '~/modules/create/shortVideos/postsData'
import { usePostInView } from '~/modules/create/shortVideos/usePostInView'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { readMediaFacts } from '~/shared/recording/mendRecording'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { InkWindow } from '~/shared/ui/InkWindow'
import { Progress } from '~/shared/ui/Progress'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { fitsFilm, readCaptionData, type CaptionData } from './captionData'
import { CaptionEditor } from './editor/CaptionEditor'
import { keepCaptions } from './keepCaptions'

type Props = { id: string; onBack: () => void }

/** The captions of a post's film: they are burned in now, or saved and burned in when it is shared. */
export function LibraryCaptionEditor({ id, onBack }: Props) {
  const { t } = useTranslation('glinto')
  const query = useQuery(postQuery(id))
  if (query.data) return <Opened key={id} post={query.data} onBack={onBack} />
  return (
    <InkWindow isForWork title={t('captions.title', 'Captions')} backLabel={t('common:back', 'Back')} onClose={onBack}>
      <QueryView query={query} errorTitle={t('post.notLoaded', 'Could not load the script. Please try again.')}>
        {(post) => !post && <EmptyState title={t('post.gone', 'This post no longer exists')} />}
      </QueryView>
    </InkWindow>
  )
}

function Opened({ post, onBack }: { post: ContentSuggestion; onBack: () => void }) {
  const { t } = useTranslation('glinto')
  const queryClient = useQueryClient()
  const { showFilm, isAboveFilm } = usePostInView()
  const film = useFilm(post)
  const compression = useCompression(film, 'captions')
  const sourceKey = ['glinto-captioned-film', post.id]
  const source = useQuery({
    // Only another film is read anew: what is burned in does not change the one without captions.
    queryKey: sourceKey,
    enabled: !film.isPending,
    networkMode: 'always',
    retry: false,
    gcTime: 0,
    staleTime: 'static',
    queryFn: async () => {
      const content = await film.readPlain()
      const seconds = content && (await readMediaFacts(content))?.seconds
      return content ? { content, seconds: seconds && Number.isFinite(seconds) ? seconds : undefined } : null
    },
  })
  const save = async (data: CaptionData) => {
    try {
      await keepCaptions(queryClient, post.id, data)
      showToast({ title: t('i18n.captionsSavedTheyWillBeBurned', 'Captions saved! They will be burned on export.') })
      return true
    } catch (error) {
      console.warn('[captions]', error)
      showToast({ kind: 'error', title: t('i18n.failedToSaveCaptions', 'Failed to save captions') })
      return false
    }
  }
  const { data: found } = source
  if (found?.seconds && found.content.size <= largestFilm) {
    const { content, seconds } = found
    const stored = readCaptionData(post.caption_data)
    return (
      <CaptionEditor
        id={post.id}
        title={post.headline}
        film={content}
        duration={seconds}
        opened={stored && fitsFilm(stored, seconds) ? stored : undefined}
        script={cleanTeleprompterScript(post.script_content ?? '')}
        onBurnt={async (burnt, data) => {
          await film.keepBurnt(burnt, content)
          await keepCaptions(queryClient, post.id, { ...data, isBurnt: true })
        }}
        onSave={save}
        onDone={(how) => (how === 'burnt' && !isAboveFilm ? showFilm(post.id, true) : onBack())}
        onClose={onBack}
      />
    )
  }
  return (
    <InkWindow isForWork title={post.headline} backLabel={t('common:back', 'Back')} onClose={onBack}>
      <div className="flex-1 overflow-y-auto rounded-t-xl bg-background p-4">
        <QueryView query={source} errorTitle={t('captions.filmNotRead', 'The video could not be read')}>
          {(read) =>
            !read ? (
              <EmptyState title={t('preview.none', 'This post has no video yet')} />
            ) : !read.seconds ? (
              <EmptyState
                title={t('preview.couldNotDetermineDuration', 'Could not determine video duration. Try again.')}
                actions={<Button onClick={() => void source.refetch()}>{t('common:tryAgain', 'Try again')}</Button>}
              />
            ) : (
              <EmptyState
                icon={FileVideo}
                title={t('preview.compressTitle', 'Compress the video first?')}
                text={t(
                  'preview.compressText',
                  'It has {{size}}, which is too much to work on here. About 25 MB is enough for every network.',
                  { size: formatFileSize(read.content.size) },
                )}
                actions={
                  compression.progress ? (
                    <span className="grid w-60 gap-1.5 text-sm">
                      <Progress
                        label={t('preview.compressingVideo', 'Compressing video...')}
                        value={compression.progress.part}
                      />
                      {compression.progress.message}
                    </span>
                  ) : (
                    <Button
                      variant="primary"
                      loading={false}
                      onClick={async () => {
                        const content = await compression.compress(read.content)
                        if (content) queryClient.setQueryData(sourceKey, { ...read, content })
                      }}
                    >
                      {t('preview.compress', 'Compress')}
                    </Button>
                  )
                }
              />
            )
          }
        </QueryView>
      </div>
    </InkWindow>
  )
}
