import { Download, File as FileIcon } from 'lucide-react'
import type { MeetingAttachment } from '~/packages/core/meetings/meetingMessage'
import { isShownImage } from '~/packages/core/files/isShownImage'
import { backendAddress } from '~/packages/db/backendSettings'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'

/** Saves a file under its own name; where the browser may not read it, its address opens. */
async function save(address: string, name: string): Promise<void> {
  try {
    const answer = await fetch(address)
    if (!answer.ok) throw new Error(`HTTP ${answer.status}`)
    await saveBlobToDevice(await answer.blob(), name)
  } catch {
    Object.assign(document.createElement('a'), { href: address, download: name, rel: 'noopener' }).click()
  }
}

/** A picture opens in a tab of its own, all else is saved. */
export function ChatAttachmentPreview({ attachment: { mime, url, name } }: { attachment: MeetingAttachment }) {
  const address = backendAddress + url
  if (isShownImage(mime)) {
    return (
      <a href={address} target="_blank" rel="noopener noreferrer" className="w-fit overflow-hidden rounded-md">
        <img src={address} alt={name} className="max-h-48 max-w-full" />
      </a>
    )
  }
  return (
    <a
      href={`${address}&download=${encodeURIComponent(name)}`}
      download={name}
      onClick={(event) => {
        event.preventDefault()
        void save(address, name)
      }}
      className="flex min-w-0 items-center gap-2 rounded-md border bg-card px-3 py-2 text-sm hover:bg-hover"
    >
      <FileIcon size={16} className="shrink-0 text-muted-foreground" aria-hidden />
      <span className="min-w-0 flex-1 truncate">{name}</span>
      <Download size={16} className="shrink-0 text-muted-foreground" aria-hidden />
    </a>
  )
}
