/** The shape of the first tiles. */
export const TilesSkeleton = () => (
  <div className="grid animate-skeleton grid-cols-[repeat(auto-fill,minmax(160px,1fr))] gap-x-4 gap-y-5" aria-hidden>
    {Array.from({ length: 12 }, (_, index) => (
      <div key={index}>
        <div className="aspect-4/3 rounded-md bg-muted" />
        <div className="mt-3 h-2.5 w-2/3 rounded-full bg-muted" />
        <div className="mt-2 h-2.5 w-1/3 rounded-full bg-muted" />
      </div>
    ))}
  </div>
)
