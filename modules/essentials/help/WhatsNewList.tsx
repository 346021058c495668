/*
 * Lists the announcements that fit the current audience as cards, and leaves loading, failure and
 * the empty case to QueryView. The same query is read twice, because the audience is worked out
 * from the unfiltered items and the filter then needs that audience.
 */
import { useQuery } from '@tanstack/react-query'
import { Gift } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { filterAnnouncements } from '~/shared/announcements/announcements'
import { useAudience } from '~/shared/announcements/useAudience'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { WhatsNewCard } from './WhatsNewCard'
import { whatsNewQuery } from './whatsNewData'

export function WhatsNewList({ onFollow }: { onFollow: () => void }) {
  const { t } = useTranslation('help')
  const all = useQuery(whatsNewQuery())
  const audience = useAudience(all.data)
  // What was new some months ago stands here still, on whatever page.
  const news = useQuery({
    ...whatsNewQuery(),
    // The filtered result belongs to this reader alone. The query cache keeps the full list, which
    // useAudience above depends on.
    select: (items) => filterAnnouncements(items, audience, 'pages', 'views', 'dismissals', 'end'),
  })
  const empty = (
    <EmptyState
      icon={Gift}
      size="panel"
      title={t('new.empty', 'Nothing new yet')}
      text={t('new.emptyText', 'New features are announced here.')}
    />
  )
  return (
    <QueryView query={news} empty={empty} size="panel">
      {(items) => items.map((item) => <WhatsNewCard key={item.id} item={item} onFollow={onFollow} />)}
    </QueryView>
  )
}
