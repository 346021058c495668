import { useState } from 'react'

type Props = { url: string | null; label: string }

/** The picture of a file or design, cropped to a square; without one its first letter. */
export function SnippetThumbnail({ url, label }: Props) {
  const [failedUrl, setFailedUrl] = useState<string>()
  return (
    <span
      aria-hidden
      className="flex aspect-square items-center justify-center overflow-hidden rounded-sm bg-linear-to-br from-muted to-accent ring-1 ring-foreground/8 group-hover:ring-foreground/25"
    >
      {!url && (
        <span className="heading text-2xl text-subtle-foreground">
          {label.trim().charAt(0).toLocaleUpperCase() || '?'}
        </span>
      )}
      {url && url !== failedUrl && (
        <img
          src={url}
          alt=""
          loading="lazy"
          onError={() => setFailedUrl(url)}
          className="size-full object-cover object-top"
        />
      )}
    </span>
  )
}
