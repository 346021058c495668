import { useIsMutating, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { askToHandOut } from '~/modules/create/services/projects/askToHandOut'
import { store } from '~/packages/core/files/store'
import { writeFilmToShow } from '~/modules/videos/export/downloadFilm'
import { userAssetStorageKey } from '~/packages/core/files/userAssetStorageKey'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { Button } from '~/shared/ui/Button'
import { Moment } from '~/shared/ui/Moment'
import { Progress } from '~/shared/ui/Progress'
import { MarkedText } from '~/shared/ui/MarkedText'

const sharedFilmQuery = (id: string) => ({
  queryKey: ['film-for-visitors', id],
  queryFn: async () => {
    const rows = backendClient.from('video_projects').select('shared_film, shared_film_at, updated_at')
    return (await rows.eq('id', id).maybeSingle().throwOnError()).data
  },
})

/** As much of the whole takes writing the film; the rest is its way to the server. */
const writing = 0.9

/** What links to a film play: the file that was exported last for them. */
export function FilmForVisitors({ project: { id, name } }: { project: { id: string; name: string } }) {
  const { t } = useTranslation('videos')
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const queryClient = useQueryClient()
  const query = sharedFilmQuery(id)
  const { data: film } = useQuery(query)
  const [part, setPart] = useState<number>()
  // It may have been begun in another tab of the dialog.
  const isWriting = useIsMutating({ mutationKey: query.queryKey }) > 0
  const write = useMutation({
    mutationKey: query.queryKey,
    mutationFn: async () => {
      setPart(undefined)
      await askToHandOut({ id }, 'share')
      const made = await writeFilmToShow({ id, name, kind: 'video', workspaceId }, (written) =>
        setPart(written * writing),
      )
      if (!made) return
      const key = userAssetStorageKey(userId, made.name)
      await store(key, made.file, 'assets', (percent) => setPart(writing + (percent / 100) * (1 - writing)))
      const change = { shared_film: key, shared_film_at: new Date().toISOString() }
      await backendClient.from('video_projects').update(change).eq('id', id).select('id').single().throwOnError()
    },
    onSuccess: () => queryClient.invalidateQueries({ queryKey: query.queryKey }),
    meta: { failureTitle: t('visitors.failed', 'The video could not be exported for the link') },
  })
  const isThere = !!film?.shared_film
  return (
    <div className="grid gap-2">
      <div className="flex flex-wrap items-center justify-between gap-3">
        <p className="min-w-40 flex-1 text-xs text-muted-foreground">
          {isThere && film.shared_film_at ? (
            <>
              <MarkedText
                text={t('visitors.exported', 'Links play the video as it was exported {{when}}')}
                values={{ when: <Moment value={film.shared_film_at} /> }}
              />
            </>
          ) : (
            t('visitors.none', 'Export the video first: people with the link then watch it without an account.')
          )}
        </p>
        <Button loading={isWriting} onClick={() => write.mutate()}>
          {isThere ? t('visitors.again', 'Export again') : t('visitors.export', 'Export for the link')}
        </Button>
      </div>
      {isWriting && <Progress label={t('visitors.working', 'Exporting the video')} value={part} />}
    </div>
  )
}
