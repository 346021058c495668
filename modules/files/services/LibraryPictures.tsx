import { colon } from '~/packages/core/languages/colon'
import { keepPreviousData, useMutation, useQuery } from '@tanstack/react-query'
import { Images, Lock } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useThumbnails } from '~/packages/core/files/useThumbnails'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { goOnAtStage } from '~/shared/editor/frame/goOnAtStage'
import { literal } from '~/shared/records/filters'
import { useSettledText } from '~/shared/records/useSettledText'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { fileColumns, type LibraryFile, storedFile } from './libraryFile'
import { useCopyGate } from './useCopyGate'

/** The newest ones; a search finds all others. */
const most = 60

type Kind = 'image' | 'video'

async function picturesIn(workspaceId: string, type: Kind, words: string, signal: AbortSignal) {
  const { data } = await backendClient
    .rpc('files_outside_trash', { p_workspace_id: workspaceId })
    .select(fileColumns)
    .eq('type', type)
    .ilike('name', `%${literal(words)}%`)
    .neq('state', 'obsolete')
    .is('design_id', null)
    .order('created_at', { ascending: false })
    .limit(most)
    .abortSignal(signal)
    .throwOnError()
  return data
}

type Props = {
  kind?: Kind
  /** What they are chosen for ends in public, as websites, newsletters, ads and posts do. */
  isPublic?: boolean
} &
  /** A project gets a copy, and keeps it whatever becomes of the file. */
  (
    | { onChoose: (picture: File) => void | Promise<void> }
    /** What names the file itself hears which one. */
    | { onChooseFile: (id: string) => void }
  )

/** Pictures among the files of the workspace, or its films. */
export function LibraryPictures(props: Props) {
  const { t } = useTranslation('editor')
  const workspaceId = useWorkspaceId()
  const { kind = 'image', isPublic } = props
  const [search, setSearch] = useState('')
  const typing = useSettledText(search, setSearch)
  const words = search.trim()
  const query = useQuery({
    queryKey: ['library-pictures', workspaceId, kind, words],
    queryFn: ({ signal }) => picturesIn(workspaceId, kind, words, signal),
    placeholderData: keepPreviousData,
    staleTime: 60_000,
  })
  const files: LibraryFile[] = query.data ?? []
  const thumbnails = useThumbnails(files.flatMap((file) => storedFile(file).thumbKey ?? []))
  const copies = useCopyGate(files, isPublic)
  const choose = useMutation({
    mutationFn: async (id: string) => {
      if ('onChooseFile' in props) return props.onChooseFile(id)
      const { readLibraryImport } = await import('./readLibraryImport')
      const found = await readLibraryImport(id)
      if (!found) throw new Error('This file no longer exists')
      await props.onChoose(new File([found.data], found.name, { type: found.type }))
    },
    meta: { failureTitle: t('library.notRead', 'The file could not be taken from the library') },
  })
  return (
    <>
      {(files.length > 0 || words) && (
        <div className="pb-2">
          <SearchField size="sm" label={t('assets.search', 'Search images')} {...typing} />
        </div>
      )}
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('library.failed', 'The library could not be loaded')}
        empty={
          <EmptyState
            size="panel"
            icon={Images}
            title={
              words
                ? t('assets.noneFound', 'No image is called “{{words}}”', { words })
                : kind === 'video'
                  ? t('assets.noFilms', 'No videos yet')
                  : t('assets.none', 'No images yet')
            }
            text={words ? undefined : t('uploads.noneInLibrary', 'Images from Files appear here')}
          />
        }
      >
        {() => (
          <ul className="-mx-1 grid grid-cols-3">
            {files.map((file) => {
              const { id, name } = file
              const picture = thumbnails[storedFile(file).thumbKey ?? '']
              const reason = copies.reasonAgainst(file)
              return (
                <li key={id} className="aspect-square p-1">
                  <button
                    type="button"
                    title={reason ? `${name}${colon()}${reason}` : name}
                    aria-label={reason ? `${name}${colon()}${reason}` : name}
                    aria-disabled={reason !== undefined}
                    disabled={choose.isPending}
                    onClick={() =>
                      void copies.attempt(file, () => {
                        choose.mutate(id)
                        goOnAtStage()
                      })
                    }
                    className={classes(
                      'relative size-full overflow-hidden rounded-md bg-white p-1 ring-1 ring-border hover:ring-2 hover:ring-primary',
                      choose.isPending && choose.variables === id && 'animate-skeleton',
                    )}
                  >
                    {picture && (
                      <img
                        src={picture}
                        alt=""
                        loading="lazy"
                        className={classes('size-full object-contain', reason && 'opacity-40')}
                      />
                    )}
                    {reason && (
                      <span className="on-ink absolute end-1 bottom-1 flex size-5 items-center justify-center rounded-full">
                        <Lock size={12} aria-hidden />
                      </span>
                    )}
                  </button>
                </li>
              )
            })}
          </ul>
        )}
      </QueryView>
      {copies.dialog}
    </>
  )
}
