/*
 * Fills the card until an invitation or link has been read, with grey placeholders or, after a
 * failure, a message and a retry.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { ErrorState } from '~/shared/ui/ErrorState'

/** While an invitation is read, or when it could not be. */
export function OfferLoading({ query }: { query: Pick<UseQueryResult, 'isError' | 'refetch'> }) {
  // Takes just the error flag and the refetch of a query, so queries with different data can share
  // it. The caller decides when there is data enough to stop showing this.
  const { t } = useTranslation('invite')
  return (
    <BrandedAuthCard title={t('invitation', 'Your invitation')}>
      {query.isError ? (
        <ErrorState
          title={t('unread', 'It could not be loaded')}
          text={t('unreadText', 'The link still works. Try again in a moment.')}
          onRetry={() => void query.refetch()}
        />
      ) : (
        <div aria-hidden className="grid animate-skeleton gap-4">
          <span className="h-20 rounded-lg bg-muted" />
          <span className="h-10 rounded-md bg-muted" />
        </div>
      )}
    </BrandedAuthCard>
  )
}
