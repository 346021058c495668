const cards = [4, 3, 3, 2, 2]

/** Columns and cards in the place of those that are on their way. */
export function BoardSkeleton() {
  return (
    <div
      aria-hidden
      className="flex min-h-0 flex-1 animate-skeleton gap-3 overflow-hidden px-4 pt-3 md:px-6 [&>*]:w-[78vw] [&>*]:shrink-0 md:[&>*]:w-auto md:[&>*]:flex-1"
    >
      {cards.map((count, column) => (
        <div key={column} className="flex flex-col gap-2">
          <div className="flex h-8 items-center px-1">
            <span className="h-2.5 w-20 rounded-full bg-muted" />
          </div>
          {Array.from({ length: count }, (_, card) => (
            <div key={card} className="h-24 rounded-md border bg-card p-3">
              <span className="mt-1 block h-2.5 w-3/4 rounded-full bg-muted" />
              <span className="mt-3 block h-2 w-1/2 rounded-full bg-muted" />
              <span className="mt-5 block h-2.5 w-1/3 rounded-full bg-muted" />
            </div>
          ))}
        </div>
      ))}
    </div>
  )
}
