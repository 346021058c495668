/*
 * Draws a fixed square with the picture at `src`, or with a glyph found from the file's name and
 * type when there is no address or the picture fails to load.
 */
import { useState } from 'react'
import { classes } from '~/shared/ui/classes'
import { FileGlyph } from '~/modules/files/services/FileGlyph'

const grounds: Record<string, string> = {
  image: 'bg-blue-soft',
  video: 'bg-purple-soft',
  document: 'bg-orange-soft',
  audio: 'bg-green-soft',
}

type Props = { src: string | undefined; alt: string; assetType: string | null; name?: string }

/** A file in a queue, 40 pixels wide: its picture, or the sign of its kind. */
export function QueueThumbnail({ src, alt, assetType, name = alt }: Props) {
  // Holds the address that failed instead of a flag, so a row that gets a new `src` tries it
  // without any reset.
  const [failed, setFailed] = useState<string>()
  return (
    <span
      className={classes(
        'flex size-10 shrink-0 items-center justify-center overflow-hidden rounded-md',
        grounds[assetType ?? ''] ?? 'bg-muted',
      )}
    >
      {src && src !== failed ? (
        <img src={src} alt={alt} loading="lazy" onError={() => setFailed(src)} className="size-full object-cover" />
      ) : (
        <FileGlyph file={{ name, type: assetType, metadata: null, web_edit_url: null }} size={24} />
      )}
    </span>
  )
}
