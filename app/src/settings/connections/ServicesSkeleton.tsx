/** Three groups of three rows. */
export function ServicesSkeleton() {
  return (
    <div aria-hidden className="animate-skeleton">
      {[0, 1, 2].map((group) => (
        <div key={group} className="mt-6 first:mt-0">
          <span className="mb-3 block h-2 w-24 rounded-full bg-muted" />
          <div className="divide-y border-y">
            {[0, 1, 2].map((row) => (
              <div key={row} className="flex items-center gap-3 py-3">
                <span className="size-9 rounded-[24%] bg-muted" />
                <span className="grid flex-1 gap-2">
                  <span className="h-2.5 w-28 rounded-full bg-muted" />
                  <span className="h-2 w-2/5 rounded-full bg-muted" />
                </span>
                <span className="h-8 w-20 rounded-md bg-muted" />
              </div>
            ))}
          </div>
        </div>
      ))}
    </div>
  )
}
