/*
 * Lays a picture over a gradient of fixed proportions. Without an address, or once loading has
 * failed, the picture is left out and the gradient stays, so the frame keeps its size in a grid.
 */
import { useState } from 'react'
import { classes } from '~/shared/ui/classes'

/** What a template looks like; a quiet ground where there is no picture. */
export function TemplateThumbnail({ thumbnailUrl, className }: { thumbnailUrl: string | null; className?: string }) {
  const [isBroken, setBroken] = useState(false)
  return (
    <span className={classes('block aspect-4/3 overflow-hidden bg-gradient-to-br from-muted to-border', className)}>
      {thumbnailUrl && !isBroken && (
        <img
          src={thumbnailUrl}
          alt=""
          loading="lazy"
          decoding="async"
          onError={() => setBroken(true)}
          className="size-full object-cover object-top"
        />
      )}
    </span>
  )
}
