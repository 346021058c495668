import { X } from 'lucide-react'
import { useRef, useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { RoleBadge } from '~/shared/people/roles/RoleBadge'
import { MatchColumns } from '~/shared/records/MatchColumns'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { useRowsInView } from '~/shared/ui/useRowsInView'
import { inviteeFieldNames, inviteeFields, type Invitee, type InviteeColumn } from './invitees'

const rowHeight = 40

type Props = {
  people: Invitee[]
  /** What those get for whom the file tells no role. */
  otherRole: ReactNode
  columns: InviteeColumn[]
  /** Every column is known; the person may still look. */
  isKnown: boolean
  onColumns: (columns: InviteeColumn[]) => void
  onRemove: (line: number) => void
}

/** Whom a file names and what each gets, the faulty lines first. Columns with unknown names are matched before. */
export function FileInvitees({ people, otherRole, columns, isKnown, onColumns, onRemove }: Props) {
  const { t } = useTranslation('ui-settings')
  const [isMatching, setMatching] = useState(!isKnown)
  const scroller = useRef<HTMLDivElement>(null)
  const { first, end, style } = useRowsInView({ scroller, count: people.length, rowHeight, most: 50 })
  const faulty = people.filter(({ fault }) => fault).length
  const hasAddresses = columns.some(({ field }) => field === 'email')
  const faults = {
    missing: t('team.invite.missingEmail', 'Missing email'),
    format: t('team.invite.invalidFormat', 'Invalid email format'),
    twice: t('team.invite.twice', 'Listed twice'),
  }
  return (
    <div className="grid grid-cols-1 gap-3">
      {isMatching && (
        <MatchColumns columns={columns} onChange={onColumns} fields={inviteeFields} names={inviteeFieldNames} />
      )}
      {!hasAddresses ? (
        <p role="alert" className="text-sm text-amber-text">
          {t('team.invite.noAddresses', 'Choose the column that holds the addresses')}
        </p>
      ) : (
        <div>
          <div className="flex h-8 items-center gap-3 pb-2 text-sm font-medium">
            <p className="min-w-0 flex-1">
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
            </p>
            <Button size="sm" variant="ghost" aria-expanded={isMatching} onClick={() => setMatching(!isMatching)}>
              {t('common:import.columns', 'Columns')}
            </Button>
          </div>
          <div ref={scroller} className="max-h-56 overflow-y-auto rounded-md border">
            <ul style={style}>
              {people.slice(first, end).map(({ line, email, name, role: told, fault }) => (
                <li
                  key={line}
                  className="flex h-10 items-center gap-3 border-b border-border/70 ps-3 pe-1 text-sm last:border-0"
                >
                  <span className="min-w-0 flex-1 truncate">
                    {email || t('common:import.line', 'Line {{line}}', { line })}
                    {name && <span className="text-muted-foreground"> · {name}</span>}
                  </span>
                  <span className={fault ? 'shrink-0 text-xs text-red-text' : 'shrink-0 text-xs text-muted-foreground'}>
                    {fault ? faults[fault] : told ? <RoleBadge held={{ role: told }} /> : otherRole}
                  </span>
                  <IconButton
                    icon={X}
                    size="sm"
                    label={t('common:removeNamed', 'Remove {{name}}', { name: email || name })}
                    onClick={() => onRemove(line)}
                  />
                </li>
              ))}
            </ul>
          </div>
        </div>
      )}
    </div>
  )
}
