/*
 * Lists the recurring inspections of the workspace with their next date, site, person and
 * checklist. The table and the narrower list rows read from the same schedule, and a click on
 * either opens ScheduleDialog for it. Adding opens the same dialog without a schedule, and
 * deleting is written straight from the row's menu. Nothing here starts an inspection; the
 * component shows and edits the plan.
 */
import { useQuery } from '@tanstack/react-query'
import { CalendarClock, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { ScheduleDialog } from '~/modules/people/safety/dialogs/ScheduleDialog'
import { frequencies } from '~/modules/people/safety/safety'
import { schedulesQuery, type Schedule } from '~/modules/people/safety/safetyData'
import { useRows } from '~/modules/people/services/useRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Person } from '~/shared/people/Person'
import { Day } from '~/shared/ui/Day'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { RowButton } from '~/shared/ui/RowButton'
import { SafetyList } from './SafetyList'

/** Inspections that come back, the next one first. */
export function Schedules() {
  const { t } = useTranslation('safety')
  // The wrapping object tells “closed” from “new”: undefined shows no dialog, an empty object
  // shows it for a new schedule, and edit shows it for an existing one. A bare schedule or
  // undefined could not express all three.
  const [opened, setOpened] = useState<{ edit?: Schedule }>()
  const { remove } = useRows('plotvex_schedules')
  // Translates the stored frequency through the frequencies table. A value that isn't in the table
  // gives undefined, so the cell is empty and the detail line leaves the part out.
  const oftenOf = ({ frequency }: Schedule) => {
    const often = frequencies[frequency]
    return often && t(often.key, often.english)
  }
  // Takes just the id, which is what removing needs; editing is reached through the name or the
  // list row instead.
  const menuOf = ({ id }: Schedule): MenuEntry[] => [
    { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => remove.mutate(id) },
  ]
  return (
    <>
      <SafetyList
        label={t('schedules', 'Schedules')}
        query={useQuery(schedulesQuery(useWorkspaceId()))}
        add={{ label: t('schedule.new', 'New Schedule'), onClick: () => setOpened({}) }}
        empty={{
          icon: CalendarClock,
          title: t('schedule.empty', 'Nothing is planned yet'),
          text: t('schedule.use', 'Inspections then begin by themselves on their day'),
        }}
        nameOf={({ name }) => name}
        menuOf={menuOf}
        columns={[
          {
            id: 'name',
            label: t('name', 'Name'),
            width: 200,
            grow: 2,
            sortBy: ({ name }) => name,
            cell: (schedule) => <RowButton onClick={() => setOpened({ edit: schedule })}>{schedule.name}</RowButton>,
          },
          {
            id: 'next',
            label: t('schedule.next', 'Next time'),
            width: 110,
            stays: true,
            // Sorts by the raw date of the row, while the cell hands the same value to Day for
            // display.
            sortBy: ({ next_due }) => next_due,
            cell: ({ next_due }) => <Day value={next_due} />,
          },
          {
            id: 'site',
            label: t('site.one', 'Site'),
            width: 150,
            stays: true,
            // Unlike incidents, actions and inspections, a schedule is read here as having a site
            // and a template without optional access. The query has to deliver both for each row,
            // or rendering throws.
            sortBy: ({ site }) => site.name,
            cell: ({ site }) => site.name,
          },
          { id: 'often', label: t('schedule.often', 'How often'), width: 120, sortBy: oftenOf, cell: oftenOf },
          {
            id: 'person',
            label: t('inspection.by', 'Carried out by'),
            width: 160,
            // The person is optional, so a schedule assigned to nobody shows an empty cell.
            cell: ({ assigned_to }) => assigned_to && <Person id={assigned_to} />,
          },
          {
            id: 'checklist',
            label: t('checklist.one', 'Checklist'),
            width: 180,
            sortBy: ({ template }) => template.name,
            cell: ({ template }) => template.name,
          },
        ]}
        listRow={(schedule) => ({
          // In the detail below, a site “Yard” with a known frequency gives the site, a dot and
          // the frequency; with an unknown one it gives “Yard” alone, without a trailing dot.
          onOpen: () => setOpened({ edit: schedule }),
          title: schedule.name,
          end: <Day value={schedule.next_due} />,
          detail: [schedule.site.name, oftenOf(schedule)].filter(Boolean).join(' · '),
        })}
      />
      {opened && <ScheduleDialog schedule={opened.edit} onClose={() => setOpened(undefined)} />}
    </>
  )
}
