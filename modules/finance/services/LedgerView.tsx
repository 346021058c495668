import type { ComponentProps } from 'react'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'

/** A `QueryView` whose rows reach the edges of the page. */
export function LedgerView<T>(props: ComponentProps<typeof QueryView<T>>) {
  const skeleton = (
    <div className="px-4 md:px-6">
      <Skeleton rows={12} />
    </div>
  )
  return <QueryView skeleton={skeleton} {...props} />
}
