import { isDrive } from '~/modules/files/services/drives/driveNames'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useOpenSource } from './useOpenSource'

const ImportWebsiteDialog = promptPart(() =>
  import('./website/ImportWebsiteDialog').then((file) => file.ImportWebsiteDialog),
)
const ConfluenceDialog = promptPart(() => import('./wikis/ConfluenceDialog').then((file) => file.ConfluenceDialog))
const NotionDialog = promptPart(() => import('./wikis/NotionDialog').then((file) => file.NotionDialog))
const LibraryDialog = promptPart(() => import('./LibraryDialog').then((file) => file.LibraryDialog))
const DriveSource = promptPart(() => import('./DriveSource').then((file) => file.DriveSource))

/** The dialog of the source that is open. It stands beside the list, so that it stays while that fills. */
export function SourceDialogs({ folderId }: { folderId: string | null }) {
  const [source, open] = useOpenSource()
  const close = () => open(null)
  if (source === 'website') return <ImportWebsiteDialog open onOpenChange={close} />
  if (source === 'confluence') return <ConfluenceDialog onClose={close} />
  if (source === 'notion') return <NotionDialog onClose={close} />
  if (source === 'files') return <LibraryDialog folderId={folderId} onClose={close} />
  return isDrive(source) ? <DriveSource drive={source} folderId={folderId} onClose={close} /> : null
}
