import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeUnit } from '~/packages/core/languages/writeUnit'
import { Avatar } from '~/shared/ui/Avatar'
import { classes } from '~/shared/ui/classes'
import { asTone, toneClasses } from '~/shared/ui/tones'
import { shiftHours, writeShift } from '~/modules/people/roster/roster'
import type { RosterPerson, Shift } from '~/modules/people/roster/rosterData'
import type { RosterWeek } from '~/modules/people/roster/useRosterWeek'

const row = 'flex min-h-8 w-full items-center gap-2.5 rounded-sm px-2 text-start hover:bg-hover pointer-coarse:min-h-11'

/** The shifts that somebody can get on a free day. */
export function ShiftChoices({ shifts, onChoose }: { shifts: Shift[]; onChoose: (shift: Shift) => void }) {
  return (
    <ul className="-m-2">
      {shifts.map((shift) => (
        <li key={shift.id}>
          <button type="button" className={row} onClick={() => onChoose(shift)}>
            <span
              aria-hidden
              className={classes('size-2 shrink-0 rounded-full', toneClasses[asTone(shift.color)].solid)}
            />
            <span className="min-w-0 flex-1 truncate">{shift.name}</span>
            <span className="tnum text-xs text-muted-foreground">{writeShift(shift)}</span>
          </button>
        </li>
      ))}
    </ul>
  )
}

type FreeProps = { shift: Shift; day: string; week: RosterWeek; onChoose: (person: RosterPerson) => void }

/** Who is free for a shift that is short: first those who work there, and those with the fewest hours. */
export function FreePeople({ shift, day, week, onChoose }: FreeProps) {
  const { t, i18n } = useTranslation('roster')
  const siteOf = new Map(
    week.groups.flatMap(({ siteId, people }) => people.map(({ employee_id }) => [employee_id, siteId] as const)),
  )
  const free = (week.people.data ?? [])
    .filter(
      (person) => !week.isAway(person, day) && !week.plannedOf(person.employee_id).some(({ date }) => date === day),
    )
    .map((person) => ({
      person,
      isNear: siteOf.get(person.employee_id) === shift.site_id,
      hours: week.plannedOf(person.employee_id).reduce((sum, one) => sum + (one.shift ? shiftHours(one.shift) : 0), 0),
    }))
    .toSorted((one, other) => Number(other.isNear) - Number(one.isNear) || one.hours - other.hours)
  if (free.length === 0) return <p className="text-muted-foreground">{t('nobodyFree', 'Nobody is free on this day')}</p>
  return (
    <ul className="-m-2 max-h-72 overflow-y-auto">
      {free.map(({ person, hours }) => (
        <li key={person.employee_id}>
          <button type="button" className={row} onClick={() => onChoose(person)}>
            <Avatar name={person.name} url={person.avatar_url} size={20} />
            <span className="min-w-0 flex-1 truncate">{person.name}</span>
            <span className="tnum text-xs text-muted-foreground">{writeUnit(hours, 'hour', i18n.language)}</span>
          </button>
        </li>
      ))}
    </ul>
  )
}
