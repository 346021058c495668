import { useMutation, useQuery } from '@tanstack/react-query'
import { Download, File as FileIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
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
import { Skeleton } from '~/shared/ui/Skeleton'

type File = { id: string; name: string; size: number | null; mime_type: string | null; picture: string | null }
type Shared = WorkspaceSigns & {
  name: string
  is_folder: boolean
  workspace: string
  color: string | null
  files: File[]
}

const ask = <Answer,>(access: LinkAccess, body: object) =>
  callAsVisitor<Answer>('/functions/v1/open-share-link', { ...access, ...body })

type Props = { access: LinkAccess; onRefused: () => void }

/** One file, large, with its name and a button; of a folder all that may be shared. */
export function SharedFilePage({ access, onRefused }: Props) {
  const { t } = useTranslation('sharing')
  const shared = useQuery({
    queryKey: ['shared-file', access],
    queryFn: () => ask<Shared>(access, { action: 'view' }),
    staleTime: Infinity,
    retry: false,
  })
  const load = useMutation({
    mutationFn: (file: File) => ask<{ url: string; name: string }>(access, { action: 'download', file_id: file.id }),
    onSuccess: ({ url, name }) => {
      const link = document.createElement('a')
      link.href = `${url}${url.includes('?') ? '&' : '?'}download=${encodeURIComponent(name)}`
      link.download = name
      link.click()
    },
    onError(error) {
      // Either the link has ended, or this file is no longer among those that it shows.
      if (!isRefusal(error)) return
      onRefused()
      void shared.refetch()
    },
    meta: { tellsFailure: true },
  })
  const isRefused = useRefusal(shared.error, onRefused)
  if (!shared.data) {
    return shared.isError && !isRefused ? (
      <ErrorState title={t('file.failed', 'The file could not be loaded')} onRetry={() => void shared.refetch()} />
    ) : (
      <Skeleton rows={8} />
    )
  }
  const { name, workspace, color, files, is_folder: isFolder } = shared.data
  const [first] = files
  const buttonOf = (file: File, isLarge = false) => (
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
  return (
    <div className="flex h-dvh flex-col overflow-hidden bg-frame">
      <meta name="robots" content="noindex" />
      {color && <style>{brandRules(color)}</style>}
      <header className="on-ink flex h-topbar shrink-0 items-center gap-2 px-3 md:px-4">
        <WorkspaceAvatar workspace={{ ...shared.data, name: workspace }} size={24} />
        <p className="truncate text-sm font-medium">{workspace}</p>
      </header>
      <main
        ref={scrollByKeys}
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
            <ul className="grid grid-cols-[repeat(auto-fill,minmax(200px,1fr))] gap-4">
              {files.map((file) => (
                <li key={file.id} className="overflow-hidden rounded-lg bg-card shadow-xs">
                  <span className="flex aspect-4/3 items-center justify-center bg-muted">
                    <Picture file={file} />
                  </span>
                  <span className="grid gap-2 p-3">
                    <span className="truncate text-sm font-medium">{file.name}</span>
                    {buttonOf(file)}
                  </span>
                </li>
              ))}
            </ul>
          </div>
        ) : first ? (
          <>
            <div className="flex min-h-0 flex-1 items-center justify-center p-4 md:p-8">
              <Picture file={first} isWhole />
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
    </div>
  )
}

function FileSize({ file }: { file: File }) {
  const { i18n } = useTranslation()
  return <p className="tnum text-sm text-muted-foreground">{file.size ? writeBytes(file.size, i18n.language) : ''}</p>
}

function Picture({ file, isWhole }: { file: File; isWhole?: boolean }) {
  if (!file.picture) return <FileIcon size={64} strokeWidth={1} className="text-subtle-foreground" aria-hidden />
  return (
    <img
      src={file.picture}
      alt={isWhole ? file.name : ''}
      className={classes(
        isWhole ? 'max-h-full max-w-full object-contain shadow-md' : 'size-full object-cover',
        // The title of a document stands at its top.
        !file.mime_type?.startsWith('image/') && 'object-top',
      )}
    />
  )
}
