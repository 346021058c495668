import { useQuery } from '@tanstack/react-query'
import { Plus, Video } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { Link, useNavigate } from 'react-router'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { dateOf, dayOf, nearDay } from '~/shared/ui/days'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { useToday } from '~/shared/ui/useToday'
import { meetingAddress } from './meetingAddress'
import { comingMeetingsQuery } from './meetingsData'

/** The person's meetings from today on, day by day. */
export function ComingMeetings({ onClose }: { onClose: () => void }) {
  const { t, i18n } = useTranslation('essentials')
  const navigate = useNavigate()
  const today = useToday()
  const meetings = useQuery(comingMeetingsQuery(useWorkspaceId(), dateOf(today)))
  return (
    <Sheet
      title={t('meetings.coming', 'Meetings')}
      onClose={onClose}
      actions={
        <IconButton
          icon={Plus}
          iconSize={18}
          label={t('meetings.newTitle', 'New Meeting')}
          onClick={() => void navigate(meetingAddress('new'), { replace: true })}
        />
      }
    >
      <QueryView
        query={meetings}
        size="panel"
        errorTitle={t('meetings.allNotLoaded', 'Meetings could not be loaded')}
        empty={<EmptyState size="panel" icon={Video} title={t('meetings.none', 'No upcoming meetings')} />}
      >
        {(rows) =>
          [...new Set(rows.map(({ start }) => dayOf(start)))].map((day) => (
            <section key={day} className="px-2 pt-4">
              <h3 className="px-2 pb-1 text-xs font-medium text-subtle-foreground">
                {nearDay(day, i18n.language, today)}
              </h3>
              {rows
                .filter(({ start }) => dayOf(start) === day)
                .map(({ id, title, start }) => (
                  <Link
                    key={id}
                    to={meetingAddress(id)}
                    replace
                    className="ring-inset-focus flex min-h-9 items-center gap-3 rounded-sm px-2 text-sm hover:bg-hover pointer-coarse:min-h-11"
                  >
                    <span className="min-w-0 flex-1 truncate">{title}</span>
                    <time dateTime={start.toISOString()} className="tnum text-muted-foreground">
                      {start.toLocaleTimeString(i18n.language, { timeStyle: 'short' })}
                    </time>
                  </Link>
                ))}
            </section>
          ))
        }
      </QueryView>
    </Sheet>
  )
}
