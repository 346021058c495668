import type { UseQueryResult } from '@tanstack/react-query'
import { Store } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ErrorState } from '~/shared/ui/ErrorState'
import { Skeleton } from '~/shared/ui/Skeleton'
import { StateFrame } from '~/shared/ui/StateFrame'

const isGone = (error: unknown) =>
  typeof error === 'object' && error !== null && 'status' in error && error.status === 404

/** Shows a guest's page once it is here, or says that the venue has none. */
export function GuestDoor<Data>({
  query,
  children,
}: {
  query: UseQueryResult<Data>
  children: (data: Data) => ReactNode
}) {
  const { t } = useTranslation('guests')
  if (query.data !== undefined) return children(query.data)
  return (
    <main className="mx-auto min-h-dvh w-full max-w-form bg-card px-5 py-8">
      {!query.isError ? (
        <Skeleton rows={8} />
      ) : isGone(query.error) ? (
        <StateFrame
          icon={Store}
          tone="bg-muted text-muted-foreground"
          size="page"
          title={t('gone', 'This page is closed')}
          text={t('goneText', 'Ask the staff for the right address, or come back later.')}
        />
      ) : (
        <ErrorState title={t('failed', 'The page could not be loaded')} onRetry={() => void query.refetch()} />
      )}
    </main>
  )
}
