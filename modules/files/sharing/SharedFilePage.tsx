/*
 * Presents what a share link opens: a single file shown large, or a folder as tiles grouped by
 * subfolder. One request brings the names, the list of files and the first pictures; further
 * pictures, playable addresses and download addresses are each asked for when needed, with the
 * same access. If the link is refused, onRefused hands control back to the caller. Pictures travel
 * separately from the files and are joined to them by file id, and they are renewed while the page
 * stays open.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { Download, Eye, File as FileIcon, Play } from 'lucide-react'
import { Suspense, useCallback, useRef, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { isPlayed } from '~/packages/core/files/isPlayed'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import { scrollByKeys } from '~/shared/sharing/scrollByKeys'
import { WorkspaceAvatar } from '~/shared/people/WorkspaceAvatar'
import { brandRules } from '~/shared/brand/brandRules'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { isRefusal, useRefusal } from '~/shared/sharing/useRefusal'
import { writeBytes } from '~/shared/ui/acceptedFiles'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { TileGrid } from '~/shared/ui/TileGrid'
import { askLink, type SharedFileRow } from './sharedFileData'

/**
 * From file id to picture address. Null, like a missing entry, leads to the file icon.
 */
type Pictures = Record<string, string | null>
type Shared = WorkspaceSigns & {
  name: string
  is_folder: boolean
  workspace: string
  color: string | null
  files: SharedFileRow[]
  /** Of the first files; others are asked for as they come into view. */
  pictures: Pictures
}

// Most visitors come for something else.
const played = () => import('./PlayedFile')
/**
 * Both parts come from the same module, so whichever is needed first loads the code for the other
 * too.
 */
const PlayedFile = lazyPart(() => played().then((file) => file.PlayedFile))
const PlayedFileDialog = lazyPart(() => played().then((file) => file.PlayedFileDialog))

/** Tiles of at least 200 pixels, each with a picture, its name and a button. */
function shapeOf(width: number) {
  const [narrowest, gapX, gapY, words] = [200, 16, 20, 80]
  // A row of n tiles has only n - 1 gaps, so one gap is added to the width before dividing: 416
  // pixels hold exactly two tiles of 200 with 16 between them. Below 200 pixels there is still one
  // column.
  const columns = Math.max(1, Math.floor((width + gapX) / (narrowest + gapX)))
  // The tiles share what the gaps leave over. A width of 1000 gives 4 columns of 238 pixels and a
  // row height of 178.5 + 80 + 20, rounded to 279. The factor 0.75 has to match the aspect-4/3 of
  // the picture area, or the rows would not fit their tiles.
  const tile = (width - gapX * (columns - 1)) / columns
  return { columns, rowHeight: Math.round(tile * 0.75 + words + gapY) }
}

type Props = { access: LinkAccess; onRefused: () => void }

/** One file, large, with its name and a button; of a folder all that may be shared. */
export function SharedFilePage({ access, onRefused }: Props) {
  const { t } = useTranslation('sharing')
  const scroller = useRef<HTMLDivElement>(null)
  // A callback instead of a plain ref, because the main element appears only after the data has
  // come, and the keys must be attached at that moment. It has to stay the same function between
  // renders; React would otherwise call it with null and the element again on each one.
  const beginScrolling = useCallback((part: HTMLDivElement | null) => {
    scroller.current = part
    scrollByKeys(part)
  }, [])
  // Asked for once and not tried again by itself, so a refusal comes through at once. A later
  // refetch happens on request, such as after a refused download.
  const shared = useQuery({
    queryKey: ['shared-file', access],
    queryFn: () => askLink<Shared>(access, { action: 'view' }),
    staleTime: Infinity,
    retry: false,
  })
  // The file of a folder that is open in the dialog; undefined closes it.
  const [opened, setOpened] = useState<SharedFileRow>()
  const load = useMutation({
    mutationFn: (file: SharedFileRow) =>
      askLink<{ url: string; name: string }>(access, { action: 'download', file_id: file.id }),
    onSuccess: ({ url, name }) => {
      const link = document.createElement('a')
      // An address that already has a query is continued with "&", any other gets "?". The name is
      // encoded, so "a b.pdf" becomes "a%20b.pdf". It is given to the server as well because
      // browsers ignore the download attribute of a link to another origin.
      link.href = `${url}${url.includes('?') ? '&' : '?'}download=${encodeURIComponent(name)}`
      link.download = name
      link.click()
    },
    onError(error) {
      // Either the link has ended, or this file is no longer among those that it shows.
      if (!isRefusal(error)) return
      // Both are done, to cover either case: the caller hears of the refusal, and the list is
      // asked for anew. Other errors leave the page as it is and only show the message above the
      // content.
      onRefused()
      void shared.refetch()
    },
    meta: { tellsFailure: true },
  })
  const isRefused = useRefusal(shared.error, onRefused)
  // Stands before the early return because hooks must run in the same order on every render. Until
  // the data is there the query is switched off.
  const pictures = usePictures(access, shared.data, 0)
  // A refusal shows the empty frame rather than an error, since the caller has been told of it.
  // The frame also stands while loading. If a later refetch fails, the earlier data is still there
  // and the page stays.
  if (!shared.data) {
    return shared.isError && !isRefused ? (
      <ErrorState title={t('file.failed', 'The file could not be loaded')} onRetry={() => void shared.refetch()} />
    ) : (
      <div className="flex h-dvh flex-col bg-frame">
        <div className="h-topbar shrink-0" />
        <div className="flex-1 rounded-t-lg bg-stage" />
      </div>
    )
  }
  const { name, workspace, color, files, is_folder: isFolder } = shared.data
  // A shared single file is the first and only one used from the list. An empty list leaves this
  // undefined, which leads to the empty states below.
  const [first] = files
  // One mutation serves all the buttons, so the file it was last called with decides which of them
  // shows the progress.
  const buttonOf = (file: SharedFileRow, isLarge = false) => (
    <Button
      icon={Download}
      size={isLarge ? 'lg' : 'sm'}
      variant={isLarge ? 'primary' : 'secondary'}
      loading={load.isPending && load.variables.id === file.id}
      onClick={() => load.mutate(file)}
    >
      {t('file.download', 'Download')}
    </Button>
  )
  // Subfolders appear in the order in which the list first mentions them, and files without one
  // form a section that has no heading. Each file gets its index before the filter runs, so it is
  // the place in the whole list and not in its section; FolderPicture finds the right batch by it.
  return (
    <div className="flex h-dvh flex-col overflow-hidden bg-frame">
      <title>{name}</title>
      <meta name="robots" content="noindex" />
      {color && <style>{brandRules(color)}</style>}
      <header className="on-ink flex h-topbar shrink-0 items-center gap-2 px-3 md:px-4">
        <WorkspaceAvatar workspace={{ ...shared.data, name: workspace }} size={24} />
        <p className="truncate text-sm font-medium">{workspace}</p>
      </header>
      <main
        ref={beginScrolling}
        tabIndex={-1}
        className={classes(
          'flex min-h-0 flex-1 flex-col overflow-y-auto rounded-t-lg outline-none',
          isFolder ? 'bg-background' : 'bg-stage',
        )}
      >
        {load.isError && (
          <p role="alert" className="bg-red-soft px-4 py-2 text-center text-sm text-red-text">
            {isRefusal(load.error)
              ? t('file.gone', 'This file is no longer there')
              : t('file.notDownloaded', 'The download could not begin. Try again.')}
          </p>
        )}
        {isFolder ? (
          <div className="mx-auto w-full max-w-page px-4 py-8 md:px-6">
            <h1 className="heading mb-6 text-2xl">{name}</h1>
            {!first && <EmptyState icon={FileIcon} title={t('file.none', 'There are no files here')} />}
            {[...new Set(files.map(({ folder }) => folder))].map((folder) => (
              <section key={folder ?? ''} aria-label={folder ?? name}>
                {folder && <h2 className="heading mb-4 text-lg">{folder}</h2>}
                <TileGrid
                  label={folder ?? name}
                  scroller={scroller}
                  shape={shapeOf}
                  tiles={files.map((file, index) => ({ ...file, index })).filter((file) => file.folder === folder)}
                  drawTile={(file) => (
                    <span className="block overflow-hidden rounded-lg bg-card shadow-xs">
                      <span className="relative flex aspect-4/3 items-center justify-center bg-muted">
                        <FolderPicture access={access} shared={shared.data} file={file} />
                        {isPlayed(file.mime_type) && (
                          <button
                            type="button"
                            aria-label={t('file.open', 'Open {{name}}', { name: file.name })}
                            onClick={() => setOpened(file)}
                            className="absolute inset-0 flex items-end justify-end p-3"
                          >
                            <span className="on-ink flex size-10 items-center justify-center rounded-full bg-frame">
                              {file.mime_type === 'application/pdf' ? <Eye size={20} /> : <Play size={20} />}
                            </span>
                          </button>
                        )}
                      </span>
                      <span className="grid gap-2 p-3">
                        <span className="truncate text-sm font-medium">{file.name}</span>
                        {buttonOf(file)}
                      </span>
                    </span>
                  )}
                />
              </section>
            ))}
          </div>
        ) : first ? (
          <>
            <div className="relative flex min-h-0 flex-1 items-center justify-center p-4 has-[[data-fills]]:p-0 md:p-8 md:has-[[data-fills]]:p-0">
              <Whole access={access} file={first} picture={pictures?.[first.id]} />
            </div>
            <footer className="flex shrink-0 flex-wrap items-center justify-center gap-x-6 gap-y-3 bg-card px-4 py-4">
              <span className="min-w-0 text-center">
                <h1 className="heading truncate text-xl">{first.name}</h1>
                <FileSize file={first} />
              </span>
              {buttonOf(first, true)}
            </footer>
          </>
        ) : (
          <EmptyState icon={FileIcon} title={t('file.gone', 'This file is no longer there')} />
        )}
      </main>
      <Suspense>
        {opened && <PlayedFileDialog access={access} file={opened} onClose={() => setOpened(undefined)} />}
      </Suspense>
    </div>
  )
}

type WholeProps = { access: LinkAccess; file: SharedFileRow; picture: string | null | undefined }

/** Films and sounds play, and PDFs can be read. Of others there is their picture. */
function Whole({ access, file, picture }: WholeProps) {
  // Used in three places: while the player's code loads, while PlayedFile waits for an address,
  // and above the controls of a sound. Files that are not played show nothing else.
  const still = <Picture file={file} picture={picture} isWhole />
  if (!isPlayed(file.mime_type)) return still
  return (
    <Suspense fallback={still}>
      <PlayedFile access={access} file={file} poster={picture}>
        {still}
      </PlayedFile>
    </Suspense>
  )
}

function FileSize({ file }: { file: SharedFileRow }) {
  const { i18n } = useTranslation()
  // A size that is missing or 0 leaves the line empty.
  return <p className="tnum text-sm text-muted-foreground">{file.size ? writeBytes(file.size, i18n.language) : ''}</p>
}

/** As many as are asked for together. */
const together = 40

/** The picture of one file of a folder, asked for with those around it once one of them is in view. */
function FolderPicture({
  access,
  shared,
  file,
}: {
  access: LinkAccess
  shared: Shared
  file: SharedFileRow & { index: number }
}) {
  // Rounds down to the beginning of a batch: index 57 gives 40, so the files 40 to 79 ask with the
  // same key and share one request. Indexes 0 to 39 give 0, the batch that the page itself also
  // uses.
  const start = file.index - (file.index % together)
  const pictures = usePictures(access, shared, start)
  return <Picture file={file} picture={pictures?.[file.id]} />
}

/** Before the addresses of pictures end, an hour after they were given. */
const renewal = 50 * 60_000

/** The pictures of the files from a place on. Those of the first ones came with the page. */
function usePictures(access: LinkAccess, shared: Shared | undefined, start: number): Pictures | undefined {
  const { data } = useQuery({
    queryKey: ['shared-file', access, 'pictures', start],
    // The enabled option below keeps this from running before there is a list. The last batch may
    // be shorter, as slice stops at the end.
    queryFn: async () => {
      const file_ids = shared!.files.slice(start, start + together).map(({ id }) => id)
      return (await askLink<{ pictures: Pictures }>(access, { action: 'pictures', file_ids })).pictures
    },
    enabled: shared !== undefined,
    initialData: start === 0 ? shared?.pictures : undefined,
    staleTime: renewal,
    refetchInterval: renewal,
  })
  // Once the query has data, it takes precedence over the pictures that came with the page. Later
  // batches have no such reserve and stay undefined until their answer, so their tiles show the
  // icon.
  return data ?? (start === 0 ? shared?.pictures : undefined)
}

type PictureProps = { file: SharedFileRow; picture: string | null | undefined; isWhole?: boolean }

function Picture({ file, picture, isWhole }: PictureProps) {
  // Covers the picture that is still being asked for as well as the file that has none.
  if (!picture) return <FileIcon size={64} strokeWidth={1} className="text-subtle-foreground" aria-hidden />
  // A logo is never cut, as in the library.
  const inFolder = file.mime_type === 'image/svg+xml' ? 'size-full object-contain p-3' : 'size-full object-cover'
  // In a tile the name already stands below the picture, so the alt text is empty there and screen
  // readers do not hear it twice. Shown large, the picture carries the name itself.
  return (
    <img
      src={picture}
      alt={isWhole ? file.name : ''}
      className={classes(
        isWhole ? 'max-h-full max-w-full object-contain shadow-md' : inFolder,
        // The title of a document stands at its top.
        !file.mime_type?.startsWith('image/') && 'object-top',
      )}
    />
  )
}
