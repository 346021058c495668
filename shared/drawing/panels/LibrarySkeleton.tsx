import type { MediaKind } from './mediaSearch'

/** The places of tiles that are still to come. */
export function LibrarySkeleton({
  kind = 'pictures',
  count = kind === 'videos' ? 6 : 8,
}: {
  kind?: MediaKind
  count?: number
}) {
  return (
    <div aria-hidden className="grid animate-skeleton grid-cols-2 gap-2">
      {Array.from({ length: count }, (_, place) => (
        <span key={place} className={`rounded-md bg-muted ${kind === 'videos' ? 'aspect-video' : 'aspect-square'}`} />
      ))}
    </div>
  )
}
