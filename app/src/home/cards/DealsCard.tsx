import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { Handshake } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useDealStageMappings } from '~/shared/customers/useDealStageMappings'
import { keepForOffline } from '~/packages/core/offline/snapshots'
import { useRecordAddress } from '~/shared/nav/useRecordAddress'
import { rememberDealSort, rememberedDealSort } from './dealSorts'
import { DealsSortMenu } from './DealsSortMenu'
import { fetchHomeDeals } from './fetchHomeDeals'
import { HomeCard } from './HomeCard'
import type { Snippet } from './snippets'
import { useHomeScope } from './useHomeScope'

export function DealsCard() {
  const { t } = useTranslation('common')
  const { workspaceId, userId, today, enabled } = useHomeScope()
  const mappings = useDealStageMappings()
  const addressOf = useRecordAddress()
  const [sort, setSort] = useState(() => rememberedDealSort(userId))
  const query = useQuery({
    queryKey: ['home-deals', workspaceId, sort, today, mappings],
    queryFn: ({ signal, queryKey }) =>
      keepForOffline(
        `home-deals:${workspaceId}`,
        queryKey,
        fetchHomeDeals({ workspaceId, sort, mappings, today, signal }),
      ),
    select: ({ count, rows }) => ({
      count,
      rows: rows.map(({ value, ...deal }): Snippet => {
        return { ...deal, kind: 'deal', value: value ?? undefined, href: addressOf('deal', deal.id) }
      }),
    }),
    placeholderData: keepPreviousData,
    enabled,
  })
  const isEmpty = query.data?.count === 0
  return (
    <HomeCard
      title={t('home.deals.title', 'Deals')}
      guard={{ appId: 'crm', permission: 'crm' }}
      page="/customers/deals"
      query={query}
      failure={t('home.deals.failed', 'Deals could not be loaded')}
      actions={
        !isEmpty && (
          <DealsSortMenu
            value={sort}
            onChange={(chosen) => {
              rememberDealSort(userId, chosen)
              setSort(chosen)
            }}
          />
        )
      }
      empty={
        isEmpty
          ? {
              icon: Handshake,
              title: t('home.deals.empty', 'No open deals'),
              firstStep: t('home.deals.first', 'Add your first deal'),
            }
          : { icon: Handshake, title: t('home.deals.noneOverdue', 'No deal is overdue') }
      }
    />
  )
}
