import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { AssetVideoPlayer, PdfViewer } from '~/modules/files/services/viewers/viewers'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { Dialog } from '~/shared/ui/Dialog'
import { askLink, type SharedFileRow } from './sharedFileData'

type Props = {
  access: LinkAccess
  file: SharedFileRow
  poster?: string | null
  /** Its picture, until it can be played. */
  children?: ReactNode
}

/** A film or sound that plays for people outside, or a PDF that they read. Downloads are counted, so the players offer none. */
export function PlayedFile({ access, file, poster, children }: Props) {
  const { data: url } = useQuery({
    queryKey: ['shared-file', access, 'play', file.id],
    queryFn: async () => (await askLink<{ url: string | null }>(access, { action: 'play', file_id: file.id })).url,
    staleTime: Infinity,
  })
  if (!url) return children
  if (file.mime_type === 'application/pdf') return <PdfViewer url={url} name={file.name} />
  if (file.mime_type?.startsWith('video/')) return <AssetVideoPlayer onlyPlays src={url} poster={poster ?? undefined} />
  return (
    <div className="flex w-full max-w-xl flex-col items-center gap-4">
      {children}
      {/* What people share has no words of its own. */}
      {/* oxlint-disable-next-line jsx-a11y/media-has-caption */}
      <audio controls controlsList="nodownload" src={url} aria-label={file.name} className="w-full" />
    </div>
  )
}

/** The same for one of the files of a folder. */
export const PlayedFileDialog = ({ onClose, ...props }: Props & { onClose: () => void }) => (
  <Dialog size="xl" title={props.file.name} onClose={onClose}>
    <div className="relative flex h-[70dvh] items-center justify-center">
      <PlayedFile {...props} />
    </div>
  </Dialog>
)
