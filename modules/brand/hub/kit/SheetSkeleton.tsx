/** The shape of a kit's sheet. */
export const SheetSkeleton = () => (
  <div className="grid animate-skeleton gap-9" aria-hidden>
    <div className="h-6 w-52 rounded-full bg-muted" />
    {['h-48', 'h-36', 'h-20'].map((height) => (
      <div key={height} className={`rounded-lg bg-muted lg:ms-28 ${height}`} />
    ))}
  </div>
)
