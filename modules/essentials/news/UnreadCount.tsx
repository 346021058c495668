import { useQuery } from '@tanstack/react-query'
import { NewsCount } from '~/shared/nav/NewsCount'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { waitingCountQuery } from '~/shared/catchUp/catchUpData'
import { useToday } from '~/shared/ui/useToday'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useRequestCatchUp } from './useRequestCatchUp'
import { askedTwiceQuery, unreadCountQuery } from './notificationsData'
import { useCustomerAccess } from './useCustomerAccess'

/** The number on the bell. */
export function UnreadCount() {
  const { t } = useTranslation('essentials')
  const userId = useUserId()
  // What counts depends on the rights, so they come first.
  const { isLoading: isUnknown } = useModuleAccess()
  const { data: news = 0 } = useQuery(unreadCountQuery(isUnknown ? '' : userId, useCustomerAccess()))
  const { items, isLoading } = useRequestCatchUp()
  const approvals = items.flatMap(({ source, ref }) =>
    source === 'request' && ref.kind === 'approval' ? [ref.id] : [],
  )
  const { data: twice, isPending } = useQuery(askedTwiceQuery(userId, approvals))
  // Mail, tasks, invitations and drafts stand there, too.
  const { data: offered = 0, isPending: isCounting } = useQuery(waitingCountQuery(useWorkspaceId(), useToday()))
  // Once all is known, so that the number does not jump.
  const isKnown = !isLoading && !isCounting && !(approvals.length > 0 && isPending)
  const count = isKnown ? news + items.length - (twice ?? 0) + offered : news
  return <NewsCount count={count} label={t('catchUp.unread', '{{count}} new', { count })} />
}
