import type { UseQueryResult } from '@tanstack/react-query'
import { useState, type ReactElement } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { CountBadge } from '~/shared/ui/CountBadge'
import { ErrorState } from '~/shared/ui/ErrorState'
import { Skeleton } from '~/shared/ui/Skeleton'

type Read<Row> = Pick<UseQueryResult<Row[]>, 'data' | 'isPending' | 'refetch'>
type WorkPart = { query: Read<unknown>; rows: ReactElement[] }

/** What one read brings to a section. */
export const partOf = <Row,>(query: Read<Row>, draw: (row: Row) => ReactElement): WorkPart => ({
  query,
  rows: (query.data ?? []).map((row) => draw(row)),
})

const firstRows = 5

type Props = {
  title: string
  failed: string
  parts: WorkPart[]
}

/** One kind of what waits for the person. What is empty is not there; what fails says so in its place. */
export function WorkSection({ title, failed, parts }: Props) {
  const { t } = useTranslation('essentials')
  const [isWhole, setWhole] = useState(false)
  const rows = parts.flatMap((part) => part.rows)
  const broken = parts.filter(({ query }) => query.data === undefined && !query.isPending)
  const isWaiting = parts.some(({ query }) => query.isPending)
  const hidden = isWhole ? 0 : Math.max(0, rows.length - firstRows)
  if (rows.length === 0 && broken.length === 0 && !isWaiting) return null
  return (
    <section aria-label={title} className="mb-8">
      <h2 className="flex items-baseline gap-2 border-b pb-2 text-sm font-semibold">
        {title}
        {rows.length > 0 && <CountBadge count={rows.length} />}
      </h2>
      {isWaiting && rows.length === 0 && <Skeleton size="panel" rows={2} />}
      <ul>{rows.slice(0, rows.length - hidden)}</ul>
      {hidden > 0 && (
        <Button variant="link" size="sm" onClick={() => setWhole(true)}>
          {t('myWork.showMore', 'Show {{count}} more', { count: hidden })}
        </Button>
      )}
      {broken.length > 0 && (
        <ErrorState size="inline" title={failed} onRetry={() => broken.forEach(({ query }) => void query.refetch())} />
      )}
    </section>
  )
}
