import { Megaphone } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lookOfAnnouncement } from '~/shared/announcements/announcementLook'
import type { PartProps } from '~/shared/nav/feature'
import { Card } from '~/shared/ui/Card'
import { CardRow } from '~/shared/ui/CardRow'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { toneClasses } from '~/shared/ui/tones'
import { useAnnouncementsBoard } from './useAnnouncementsBoard'

const href = '/customers/announcements'

export function AnnouncementsWidget({ size = 'small' }: PartProps) {
  const { t } = useTranslation('crm')
  const { query } = useAnnouncementsBoard()
  return (
    <Card
      title={t('board.title', 'Announcements')}
      count={query.data?.length}
      open={{ href, label: t('board.open', 'Open announcements') }}
    >
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('board.failed', 'Announcements could not be loaded')}
        skeleton={<Skeleton size="panel" rows={3} />}
        empty={<EmptyState icon={Megaphone} size="panel" title={t('board.empty', 'No announcements right now')} />}
      >
        {(announcements) => (
          <ul className="pb-2">
            {announcements.slice(0, size === 'small' ? 3 : 5).map(({ id, title, type, starts_at, created_at }) => {
              const [Icon, tone] = lookOfAnnouncement(type)
              return (
                <CardRow key={id} href={href}>
                  <Icon size={16} className={`shrink-0 ${toneClasses[tone].text}`} aria-hidden />
                  <span className="min-w-0 flex-1 truncate">{title}</span>
                  <span className="shrink-0 text-xs text-muted-foreground">
                    <Day value={starts_at ?? created_at} />
                  </span>
                </CardRow>
              )
            })}
          </ul>
        )}
      </QueryView>
    </Card>
  )
}
