/*
 * Stands between a query that asks Google and `QueryView`. If the query failed with words that can
 * be shown, people see these with a way to the accounts and a button to try again. Everything else
 * goes on to `QueryView` unchanged.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { Unplug } from 'lucide-react'
import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { refusedWords } from '~/packages/db/backendError'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { adCardAddress } from '~/modules/marketing/ads/ads'

type Props<Row> = {
  query: UseQueryResult<Row[]>
  errorTitle: string
  empty: ReactNode
  children: (rows: Row[]) => ReactNode
}

/** What Google Ads itself was asked, or why it did not answer, with the way to the account. */
export function GoogleAnswer<Row>({ query, ...view }: Props<Row>) {
  const { t } = useTranslation('ads')
  const navigate = useNavigate()
  // Rows that were loaded before win over a later failure: the query keeps its data when fetching
  // again fails, so the reason stays empty and the list remains on screen.
  const reason = query.data ? '' : refusedWords(query.error, '')
  if (!reason) return <QueryView query={query} {...view} />
  return (
    <EmptyState
      icon={Unplug}
      title={view.errorTitle}
      text={reason}
      actions={
        <>
          <Button onClick={() => void navigate(adCardAddress('google'))}>{t('accounts', 'Accounts')}</Button>
          <Button variant="primary" loading={query.isFetching} onClick={() => void query.refetch()}>
            {t('common:tryAgain', 'Try again')}
          </Button>
        </>
      }
    />
  )
}
