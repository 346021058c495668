import { Images } from 'lucide-react'
import { classes } from '~/shared/ui/classes'

/** Up to four pictures as one. */
export function CollectionCoverMosaic({ pictures }: { pictures: string[] }) {
  const shown = pictures.slice(0, 4)
  if (shown.length === 0) return <Images size={28} className="m-auto text-subtle-foreground" aria-hidden />
  return (
    <span
      className={classes('grid size-full gap-px', shown.length > 1 && 'grid-cols-2', shown.length > 2 && 'grid-rows-2')}
    >
      {shown.map((picture, index) => (
        <img
          key={picture}
          src={picture}
          alt=""
          loading="lazy"
          className={classes('size-full min-h-0 object-cover', shown.length === 3 && index === 0 && 'row-span-2')}
        />
      ))}
    </span>
  )
}
