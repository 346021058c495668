import { useQuery } from '@tanstack/react-query'
import { Mail } from 'lucide-react'
import { writeMail } from '~/shared/mail/writeMail'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { Button } from '~/shared/ui/Button'
import { QueryView } from '~/shared/ui/QueryView'
import { Card } from '~/shared/ui/Card'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { guestsQuery } from './eventsData'

/** One mail goes to so many addresses. */
const mostOfMail = 100

/** Who told the host their address. */
export function GuestList({ eventId }: { eventId: string }) {
  const { t } = useTranslation('social')
  const query = useQuery(guestsQuery(eventId))
  const guests = query.data ?? []
  const addresses = [...new Set(guests.flatMap(({ email }) => email ?? []))]
  // Guests were promised that the host alone sees their address.
  const write = (some: string[]) => writeMail({ to: getOmnarSession()?.email ?? '', bcc: some.join(', ') })
  const parts = Array.from({ length: Math.ceil(addresses.length / mostOfMail) }, (_, part) => {
    const from = part * mostOfMail
    const some = addresses.slice(from, from + mostOfMail)
    const label = t('addressesFromTo', 'Addresses {{from}} to {{to}}', { from: from + 1, to: from + some.length })
    return { label, onSelect: () => write(some) }
  })
  const button = (
    <Button
      size="sm"
      variant="ghost"
      icon={Mail}
      loading={false}
      onClick={parts.length > 1 ? undefined : () => write(addresses)}
    >
      {t('writeToAll', 'Write to all')}
    </Button>
  )
  return (
    <Card
      title={t('guests', 'Guests')}
      count={query.data?.length}
      actions={
        parts.length > 1 ? (
          <DropdownMenu
            trigger={button}
            entries={[{ heading: t('mailInParts', 'One email can go to 100 addresses at most') }, ...parts]}
          />
        ) : (
          parts.length > 0 && button
        )
      }
    >
      <ul className="max-h-96 divide-y overflow-y-auto border-t">
        {guests.map(({ id, author_name, email }) => (
          <li key={id} className="flex gap-3 px-4 py-2.5 text-sm">
            <span className="min-w-0 flex-1 truncate font-medium">{author_name}</span>
            <span className="min-w-0 truncate-name text-muted-foreground">{email}</span>
          </li>
        ))}
        {query.isSuccess && guests.length === 0 && (
          <li className="px-4 py-3 text-sm text-muted-foreground">
            {t('noGuests', 'Guests are asked for their address before they add something.')}
          </li>
        )}
      </ul>
      {!query.isSuccess && (
        <QueryView query={query} size="panel">
          {() => null}
        </QueryView>
      )}
    </Card>
  )
}
