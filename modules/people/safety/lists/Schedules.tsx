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
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { RowText, SafetyList } from './SafetyList'

/** Inspections that come back, the next one first. */
export function Schedules() {
  const { t } = useTranslation('safety')
  const [opened, setOpened] = useState<{ edit?: Schedule }>()
  const { remove } = useRows('plotvex_schedules')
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
      >
        {(schedule) => {
          const { id, name, site, template, frequency, next_due, assigned_to } = schedule
          const often = frequencies[frequency]
          return (
            <>
              <RowText
                onOpen={() => setOpened({ edit: schedule })}
                title={name}
                text={[site.name, template.name, often && t(often.key, often.english)].filter(Boolean).join(' · ')}
              />
              <span className="max-md:hidden">
                <Person id={assigned_to} />
              </span>
              <span className="font-medium">
                <Day value={next_due} />
              </span>
              <span className="relative">
                <MoreMenu
                  name={name}
                  entries={[
                    {
                      label: t('common:delete', 'Delete'),
                      icon: Trash2,
                      danger: true,
                      onSelect: () => remove.mutate(id),
                    },
                  ]}
                />
              </span>
            </>
          )
        }}
      </SafetyList>
      {opened && <ScheduleDialog schedule={opened.edit} onClose={() => setOpened(undefined)} />}
    </>
  )
}
