/*
 * Lists the people read from a file, with a count of usable and faulty lines above them. It keeps
 * no state: the parent passes the people in, and removing a row hands back a shortened list
 * through onChange. Rows appear in the order given, as nothing is sorted here. A valid row shows
 * its role, a faulty one the complaint about its address.
 */
import { X } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { roleLabels } from '~/packages/core/rights/roles'
import { IconButton } from '~/shared/ui/IconButton'
import type { Invitee } from './invitees'

/**
 * The address identifies a row, both as its key and when it is removed. Each address should
 * therefore occur once: removing one takes out all rows that share it.
 */
type Props = { people: Invitee[]; onChange: (people: Invitee[]) => void }

/** Whom a file names, the faulty lines first. */
export function FileInvitees({ people, onChange }: Props) {
  const { t } = useTranslation('ui-settings')
  // The heading counts valid people only: of 12 rows with 2 faulty ones it says 10 people and 2
  // faulty lines. Without faults the second part is left out.
  const faulty = people.filter(({ valid }) => !valid).length
  return (
    <div>
      <p className="flex items-center gap-3 pb-2 text-sm font-medium">
        <span className="flex-1">
          {t('team.invite.fromFile', {
            count: people.length - faulty,
            defaultValue_one: '{{count}} person from the file',
            defaultValue_other: '{{count}} people from the file',
          })}
          {faulty > 0 && (
            <span className="text-red-text">
              {' · '}
              {t('team.invite.faultyLines', {
                count: faulty,
                defaultValue_one: '{{count}} faulty line',
                defaultValue_other: '{{count}} faulty lines',
              })}
            </span>
          )}
        </span>
      </p>
      <ul className="max-h-56 divide-y overflow-y-auto rounded-md border">
        {people.map(({ email, name, role, valid }) => (
          <li key={email} className="flex min-h-10 items-center gap-3 ps-3 pe-1 text-sm">
            <span className="min-w-0 flex-1 truncate">
              {email}
              {name && <span className="text-muted-foreground"> · {name}</span>}
            </span>
            <span className={valid ? 'text-xs text-muted-foreground' : 'text-xs text-red-text'}>
              {valid
                ? t(roleLabels[role].key, roleLabels[role].english)
                : t('team.invite.invalidFormat', 'Invalid email format')}
            </span>
            <IconButton
              icon={X}
              size="sm"
              label={t('common:removeNamed', 'Remove {{name}}', { name: email })}
              onClick={() => onChange(people.filter((person) => person.email !== email))}
            />
          </li>
        ))}
      </ul>
    </div>
  )
}
