import { CalendarDays, MapPin, Users, type LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Person } from '~/shared/people/Person'
import { Dialog } from '~/shared/ui/Dialog'
import { safeLink } from '~/shared/ui/safeLink'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { Meeting } from './meetingsData'

/** When and where one is asked to come, and with whom. */
export function MeetingView({ meeting, onClose }: { meeting: Meeting; onClose: () => void }) {
  const { t, i18n } = useTranslation('essentials')
  const { title, status, start, end, location, link, people } = meeting
  const format = new Intl.DateTimeFormat(i18n.language, { dateStyle: 'full', timeStyle: 'short' })
  const join = safeLink(link)
  return (
    <Dialog size="sm" title={title} onClose={onClose}>
      <ul className="grid gap-3 pb-2 text-sm">
        {status === 'cancelled' && (
          <li>
            <StatusBadge status="cancelled" />
          </li>
        )}
        <Line icon={CalendarDays}>{end ? format.formatRange(start, end) : format.format(start)}</Line>
        {(location || join) && (
          <Line icon={MapPin}>
            {location}
            {join && (
              <a
                href={join}
                target="_blank"
                rel="noopener noreferrer"
                className="text-primary-text underline underline-offset-2"
              >
                {t('meetings.join', 'Join the call')}
              </a>
            )}
          </Line>
        )}
        <Line icon={Users}>
          <span className="grid gap-2">
            {people.map((id) => (
              <Person key={id} id={id} />
            ))}
          </span>
        </Line>
      </ul>
    </Dialog>
  )
}

function Line({ icon: Icon, children }: { icon: LucideIcon; children: ReactNode }) {
  return (
    <li className="flex gap-3">
      <Icon size={16} className="mt-0.5 shrink-0 text-subtle-foreground" aria-hidden />
      <span className="min-w-0 wrap-break-word">{children}</span>
    </li>
  )
}
