import { useQuery } from '@tanstack/react-query'
import { Video } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { MeetingDialog } from '~/modules/meetings/services/MeetingDialog'
import { keepForOffline } from '~/packages/core/offline/snapshots'
import { QuietPart } from '~/shared/nav/FeatureParts'
import { fetchHomeMeetings } from './fetchHomeMeetings'
import { HomeCard } from './HomeCard'
import { useHomeScope } from './useHomeScope'
import { useLinkedRows } from './useLinkedRows'

/** The meetings of today. The address of the page may name one that is to be opened, or planned. */
export function MeetingsCard() {
  const { t } = useTranslation('common')
  const { workspaceId, userId, startOfToday, startOfTomorrow, soon, today, enabled } = useHomeScope()
  const withLinks = useLinkedRows('meeting')
  const [params, setParams] = useSearchParams()
  const opened = params.get('meeting')
  const query = useQuery({
    queryKey: ['home-meetings', workspaceId, userId, today],
    queryFn: ({ signal, queryKey }) =>
      keepForOffline(
        `home-meetings:${workspaceId}`,
        queryKey,
        fetchHomeMeetings(workspaceId, userId, [startOfToday, startOfTomorrow, soon], signal),
      ),
    select: withLinks,
    enabled,
  })
  return (
    <>
      <HomeCard
        title={t('home.meetings.title', 'Meetings')}
        guard={{ appId: 'meetings' }}
        page="/intelligence/live"
        sheet="/home?meeting=all"
        query={query}
        failure={t('home.meetings.failed', 'Meetings could not be loaded')}
        empty={{
          icon: Video,
          title: t('home.meetings.empty', 'No meetings today'),
          firstStep: t('home.meetings.first', 'Plan a meeting'),
          maker: '/home',
        }}
      />
      {opened && (
        <QuietPart>
          <MeetingDialog key={opened} id={opened} onClose={() => setParams({}, { replace: true })} />
        </QuietPart>
      )}
    </>
  )
}
