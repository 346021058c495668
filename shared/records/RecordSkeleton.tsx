import { Skeleton } from '~/shared/ui/Skeleton'

const bar = 'rounded-full bg-muted'

/** The page of a record while it is being read: its head, its history and its properties. */
export function RecordSkeleton() {
  return (
    <div aria-hidden className="flex min-h-0 flex-1">
      <div className="min-w-0 flex-1 overflow-hidden bg-card">
        <div className="h-[6.75rem] animate-skeleton border-b px-4 pt-3 md:px-6">
          <span className={`mt-2.5 block h-2.5 w-20 ${bar}`} />
          <span className={`mt-7 block h-5 w-64 ${bar}`} />
        </div>
        <div className="mx-auto max-w-read px-4 py-5 md:px-6">
          <Skeleton rows={8} />
        </div>
      </div>
      <div className="hidden w-panel shrink-0 border-s bg-background pt-4 xl:block">
        <Skeleton size="panel" rows={9} />
      </div>
    </div>
  )
}
