import { useState } from 'react'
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
  const [opened, open] = useOpenSource()
  // A run goes on by itself: whoever loads the page anew sees it there, and no empty form in front of it.
  const [begun, setBegun] = useState<string | null>(null)
  const source = opened ?? begun
  const begin = () => {
    setBegun(source)
    open(null)
  }
  const close = () => {
    setBegun(null)
    open(null)
  }
  if (source === 'website') return <ImportWebsiteDialog open onOpenChange={close} onBegin={begin} />
  if (source === 'confluence') return <ConfluenceDialog onBegin={begin} onClose={close} />
  if (source === 'notion') return <NotionDialog onBegin={begin} onClose={close} />
  if (source === 'files') return <LibraryDialog folderId={folderId} onClose={close} />
  return isDrive(source) ? <DriveSource drive={source} folderId={folderId} onClose={close} /> : null
}
