import { useQuery } from '@tanstack/react-query'
import { Check, Plus, X } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { LazyCalendar } from '~/shared/ui/LazyCalendar'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { toneClasses, type Tone } from '~/shared/ui/tones'
import { calendarTones, useShownCalendars, type CalendarName } from './shownCalendars'
import { hasOperationsQuery } from './otherCalendars'
import { useCalendarPlace } from './useCalendarPlace'

const AskedTimes = promptPart(() => import('~/modules/calendar/times/AskedTimes').then((file) => file.AskedTimes))

/** The month, and which calendars lie over each other: the panel of the calendar, and a sheet where no panel has room. */
export function CalendarPanel({ onChosen }: { onChosen?: () => void }) {
  const { t } = useTranslation('comms')
  const { date, days, view, go } = useCalendarPlace()
  const isSpan = view === 'week' || view === 'range'
  const shown = useShownCalendars()
  const userId = useUserId()
  const people = useWorkspacePeople()
  const [isAdding, setAdding] = useState(false)
  const { data: hasOperations } = useQuery(hasOperationsQuery(useWorkspaceId()))
  const nameOf = (id: string) => people.find((person) => person.id === id)?.name
  const names: Partial<Record<CalendarName, string>> = {
    own: nameOf(userId) ?? t('calendar.own', 'My calendar'),
    ...(hasOperations && { operations: t('calendar.operations', 'Operations') }),
    customers: t('calendar.customers', 'Customers'),
    birthdays: t('calendar.birthdays', 'Birthdays'),
    deadlines: t('calendar.deadlines', 'Project deadlines'),
  }
  return (
    <div className="min-h-0 flex-1 overflow-y-auto pb-4">
      <div className="px-2">
        <LazyCalendar
          // The month follows the days in view.
          key={date.slice(0, 7)}
          isSmall
          opensAt={date}
          chosen={isSpan ? { from: days[0] ?? date, to: days.at(-1) ?? date } : { from: date, to: date }}
          onPick={(day) => {
            go({ date: day, until: undefined, event: undefined })
            onChosen?.()
          }}
        />
      </div>
      <Group title={t('calendar.calendars', 'Calendars')}>
        {Object.entries(names).map(([key, name]) => {
          const calendar = key as CalendarName
          return (
            <Shown
              key={key}
              name={name}
              tone={calendarTones[calendar]}
              isShown={shown.isShown(calendar)}
              onChange={(next) => shown.show(calendar, next)}
            />
          )
        })}
      </Group>
      <Group title={t('calendar.people', 'People')}>
        {shown.people.map(({ id, tone, isShown }) => (
          <Shown
            key={id}
            name={nameOf(id) ?? ''}
            tone={tone}
            isShown={isShown}
            onChange={(next) => shown.showPerson(id, next)}
            onRemove={() => shown.removePerson(id)}
          />
        ))}
        {isAdding ? (
          <div className="px-2 pt-1">
            <PersonPicker
              key={shown.people.length}
              label={t('calendar.addPerson', 'Add person')}
              hideLabel
              placeholder={t('calendar.whose', 'Whose calendar?')}
              people={people.filter(({ id }) => id !== userId && !shown.people.some((one) => one.id === id))}
              value={null}
              onChange={(id) => {
                if (id) shown.showPerson(id, true)
                setAdding(false)
              }}
            />
          </div>
        ) : (
          <button
            type="button"
            onClick={() => setAdding(true)}
            className="ring-inset-focus flex h-8 w-full items-center gap-2.5 rounded-md px-2 text-sm text-muted-foreground hover:bg-hover pointer-coarse:h-11"
          >
            <Plus size={16} aria-hidden />
            {t('calendar.addPerson', 'Add person')}
          </button>
        )}
      </Group>
      <AskedTimes onChosen={onChosen} />
    </div>
  )
}

function Group({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section aria-label={title} className="px-2 pt-4">
      <h3 className="px-2 pb-1 text-xs font-medium text-subtle-foreground">{title}</h3>
      {children}
    </section>
  )
}

type ShownProps = {
  name: string
  tone: Tone
  isShown: boolean
  onChange: (isShown: boolean) => void
  onRemove?: () => void
}

/** A calendar with a tick in its colour. */
function Shown({ name, tone, isShown, onChange, onRemove }: ShownProps) {
  const { t } = useTranslation('comms')
  return (
    <div className="group/shown flex h-8 items-center rounded-md hover:bg-hover pointer-coarse:h-11">
      <label className="flex h-full min-w-0 flex-1 items-center gap-2.5 ps-2 text-sm">
        <input
          type="checkbox"
          checked={isShown}
          onChange={(event) => onChange(event.target.checked)}
          className="peer sr-only"
        />
        <span
          aria-hidden
          className={classes(
            'grid size-4 shrink-0 place-items-center rounded-xs border peer-focus-visible:outline-2 peer-focus-visible:outline-offset-2 peer-focus-visible:outline-ring',
            isShown ? `border-current/40 ${toneClasses[tone].soft}` : 'border-input bg-card',
          )}
        >
          {isShown && <Check size={12} strokeWidth={2.5} />}
        </span>
        <span className="truncate">{name}</span>
      </label>
      {onRemove && (
        <span className="opacity-0 group-focus-within/shown:opacity-100 group-hover/shown:opacity-100 pointer-coarse:opacity-100">
          <IconButton
            icon={X}
            size="xs"
            label={t('calendar.removePerson', 'Remove {{name}}', { name })}
            onClick={onRemove}
          />
        </span>
      )}
    </div>
  )
}
