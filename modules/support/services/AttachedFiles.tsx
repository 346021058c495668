import { Paperclip } from 'lucide-react'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import type { AttachedFile } from './filesOf'

const isPicture = ({ filename, content_type }: AttachedFile) =>
  content_type?.startsWith('image/') || /\.(png|jpe?g|gif|webp|svg)$/i.test(filename)

/** Pictures as such, all other files by their names. */
export function AttachedFiles({ files }: { files: AttachedFile[] }) {
  const { getUrl } = useBatchSignedUrls(
    files.map(({ storage_key }) => storage_key),
    files[0]?.bucket,
  )
  return (
    <ul className="mt-2 flex flex-wrap gap-2">
      {files.map((file) => {
        const url = getUrl(file.storage_key) ?? undefined
        return (
          <li key={file.storage_key}>
            <a href={url} target="_blank" rel="noopener noreferrer" className="block rounded-md hover:underline">
              {isPicture(file) ? (
                <img src={url} alt={file.filename} className="h-36 w-48 rounded-md bg-muted object-cover" />
              ) : (
                <span className="flex h-9 items-center gap-2 rounded-md border px-3 text-sm">
                  <Paperclip size={14} aria-hidden />
                  {file.filename}
                </span>
              )}
            </a>
          </li>
        )
      })}
    </ul>
  )
}
