import { useQuery } from '@tanstack/react-query'
import { Mail } from 'lucide-react'
import { writeMail } from '~/modules/mail/services/writeMail'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { guestsQuery } from './eventsData'

/** Who told the host their address. */
export function GuestList({ eventId }: { eventId: string }) {
  const { t } = useTranslation('social')
  const { data: guests = [] } = useQuery(guestsQuery(eventId))
  // Guests were promised that the host alone sees their address.
  const write = () =>
    writeMail({ to: getOmnarSession()?.email ?? '', bcc: guests.map(({ email }) => email).join(', ') })
  return (
    <Card
      title={t('guests', 'Guests')}
      count={guests.length}
      actions={
        guests.length > 0 && (
          <Button size="sm" variant="ghost" icon={Mail} loading={false} onClick={write}>
            {t('writeToAll', 'Write to all')}
          </Button>
        )
      }
    >
      <ul className="max-h-96 divide-y overflow-y-auto border-t">
        {guests.map(({ id, author_name, email }) => (
          <li key={id} className="flex gap-3 px-4 py-2.5 text-sm">
            <span className="min-w-0 flex-1 truncate font-medium">{author_name}</span>
            <span className="min-w-0 truncate text-muted-foreground">{email}</span>
          </li>
        ))}
        {guests.length === 0 && (
          <li className="px-4 py-3 text-sm text-muted-foreground">
            {t('noGuests', 'Guests are asked for their address before they add something.')}
          </li>
        )}
      </ul>
    </Card>
  )
}
