/*
 * Lists designs and presentations of the workspace by name and turns the clicked one into a new
 * film. The search text is trimmed and deferred before it enters the query, so typing stays
 * responsive while the list catches up. A click runs filmOfDesign and hands its film to beginFilm,
 * whose answer is the address to go to. While that runs the buttons are disabled, so a second
 * click cannot begin another film.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { Presentation } from 'lucide-react'
import { useDeferredValue, useState } from 'react'
import { useNavigate } from 'react-router'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { toRenderImageUrl } from '~/packages/db/renderImageUrl'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { beginFilm } from './beginFilm'
import { filmOfDesign } from './filmOfDesign'

/**
 * Workspace and search are both in the key, so each pair has its own cached list, which counts as
 * fresh for a minute.
 */
const designsQuery = (workspaceId: string, search: string) => ({
  queryKey: ['designs-for-slides', workspaceId, search],
  // Because the signal is handed on to the request, React Query can abort a search that a newer
  // one has replaced.
  queryFn: async ({ signal }: { signal: AbortSignal }) => {
    // The pattern characters %, _ and \ are taken out of the search, so "50%_off" looks for names
    // containing "50off". An empty search leaves a pattern that fits every name. The client
    // reports errors in its answer unless throwOnError is set, and the query would then take a
    // failure for a success.
    const { data } = await backendClient
      .from('studio_projects')
      .select('id, name, thumbnail_url')
      .eq('workspace_id', workspaceId)
      .in('kind', ['design', 'presentation'])
      .is('trashed_at', null)
      .ilike('name', `%${search.replaceAll(/[%_\\]/g, '')}%`)
      .order('updated_at', { ascending: false })
      .limit(60)
      .abortSignal(signal)
      .throwOnError()
    return data
  },
  staleTime: 60_000,
})

/** Opens a design with its pages as slides of a new film. */
export function DesignAsSlidesDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('videos')
  const navigate = useNavigate()
  const { workspaceId } = useFilmEditor()
  const [search, setSearch] = useState('')
  const designs = useQuery(designsQuery(workspaceId, useDeferredValue(search.trim())))
  // Both steps count as one mutation, so a failure in either one skips onSuccess: the dialog stays
  // open and another design can be picked.
  const open = useMutation({
    mutationFn: async (id: string) => beginFilm(await filmOfDesign(id)),
    onSuccess: (address) => {
      onClose()
      void navigate(address)
    },
    meta: { failureTitle: t('slidesFrom.failed', 'The design could not be opened as slides') },
  })
  return (
    <Dialog title={t('slidesFrom.title', 'Slides from a design')} onClose={onClose}>
      <div className="grid gap-4">
        <SearchField label={t('slidesFrom.search', 'Search designs')} value={search} onChange={setSearch} />
        <QueryView
          query={designs}
          size="panel"
          errorTitle={t('slidesFrom.notRead', 'The designs could not be loaded')}
          empty={<EmptyState size="panel" icon={Presentation} title={t('slidesFrom.none', 'No designs found')} />}
        >
          {(found) => (
            <ul className="grid max-h-[50dvh] grid-cols-2 gap-3 overflow-y-auto p-0.5 sm:grid-cols-3">
              {found.map(({ id, name, thumbnail_url }) => (
                <li key={id} className="min-w-0">
                  <button
                    type="button"
                    disabled={open.isPending}
                    aria-busy={open.isPending && open.variables === id}
                    onClick={() => id && open.mutate(id)}
                    className="block w-full text-start text-xs aria-busy:animate-skeleton"
                  >
                    <span className="flex aspect-video items-center justify-center overflow-hidden rounded-sm bg-muted ring-1 ring-border ring-inset hover:ring-input">
                      {thumbnail_url && (
                        <img
                          src={toRenderImageUrl(resolveMediaSrc(thumbnail_url), 320)}
                          alt=""
                          loading="lazy"
                          className="size-full object-contain"
                        />
                      )}
                    </span>
                    <span className="mt-1.5 block truncate">{name}</span>
                  </button>
                </li>
              ))}
            </ul>
          )}
        </QueryView>
      </div>
    </Dialog>
  )
}
