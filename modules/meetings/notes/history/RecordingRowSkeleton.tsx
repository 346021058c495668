/** In the place of a recording that is on its way. */
export const RecordingRowSkeleton = () => (
  <div className="flex h-10 items-center gap-4 border-b border-border/70 px-4 md:px-6">
    <span className="h-2.5 w-2/5 rounded-full bg-muted" />
    <span className="flex-1" />
    <span className="size-5 rounded-full bg-muted max-md:hidden" />
    {[40, 56, 32].map((width) => (
      <span key={width} style={{ width }} className="h-2.5 rounded-full bg-muted max-md:hidden" />
    ))}
    <span className="h-5 w-20 rounded-full bg-muted" />
  </div>
)
