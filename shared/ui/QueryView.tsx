import type { UseQueryResult } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isUnknownId, refusedWords } from '~/packages/db/backendError'
import { missingConnection } from '~/packages/db/missingConnections'
import { ErrorState } from './ErrorState'
import { Skeleton } from './Skeleton'
import type { StateSize } from './StateFrame'

type Props<T> = {
  query: Pick<UseQueryResult<T>, 'data' | 'isPending'> &
    Partial<Pick<UseQueryResult<T>, 'error' | 'isPaused'>> & { refetch: () => unknown }
  children: (data: T) => ReactNode
  /** Shown for a list without rows. */
  empty?: ReactNode
  /** In the exact shape of what comes. */
  skeleton?: ReactNode
  /** "Invoices could not be loaded". */
  errorTitle?: string
  /** How much room the waiting and the failed state may take. */
  size?: StateSize
}

/** What a query answered, or its waiting, empty and failed states. Old data stays while new data loads. */
export function QueryView<T>({ query, children, empty, skeleton, errorTitle, size }: Props<T>) {
  const { t } = useTranslation('common')
  const { data, isPending, error, isPaused = false, refetch } = query
  if (data === undefined) {
    // Without a connection nothing is on its way.
    if (isPending && !isPaused) return skeleton ?? <Skeleton size={size} />
    return (
      <ErrorState
        size={size}
        title={errorTitle ?? t('couldNotLoad', 'This could not be loaded')}
        text={
          isUnknownId(error)
            ? t('notFound.text', 'It has moved, or the link is incomplete')
            : missingConnection(error?.message)
              ? error?.message
              : refusedWords(error, t('connectionLost', 'The connection to the server was lost.'))
        }
        onRetry={() => void refetch()}
      />
    )
  }
  if (empty && Array.isArray(data) && data.length === 0) return empty
  return children(data)
}
