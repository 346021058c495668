import { useQuery } from '@tanstack/react-query'
import { Check, GraduationCap, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { AssignDialog } from '~/modules/people/safety/dialogs/AssignDialog'
import { CoursesDialog } from '~/modules/people/safety/dialogs/CoursesDialog'
import { assignmentsQuery, coursesQuery } from '~/modules/people/safety/safetyData'
import { useRows } from '~/modules/people/services/useRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Person } from '~/shared/people/Person'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { RowText, SafetyList } from './SafetyList'

/** Courses that people were given, and who has done them. */
export function Training() {
  const { t } = useTranslation('safety')
  const workspaceId = useWorkspaceId()
  const [opened, setOpened] = useState<'courses' | 'assign'>()
  const { data: courses = [] } = useQuery(coursesQuery(workspaceId))
  const { change, remove } = useRows('plotvex_training_assignments')
  const close = () => setOpened(undefined)
  const toCourses = (
    <Button icon={GraduationCap} onClick={() => setOpened('courses')}>
      {t('course.title', 'Courses')}
    </Button>
  )
  return (
    <>
      <SafetyList
        label={t('training', 'Training')}
        query={useQuery(assignmentsQuery(workspaceId))}
        add={
          courses.length > 0
            ? { label: t('assign.open', 'Assign a course'), onClick: () => setOpened('assign') }
            : undefined
        }
        other={toCourses}
        empty={{
          icon: GraduationCap,
          title: t('assign.empty', 'Nobody has a course yet'),
          text: t('assign.use', 'Add a course, assign it, and follow who has done it'),
        }}
      >
        {({ id, course, user_id, due_date, status }) => (
          <>
            <RowText title={course.name} text={<Person id={user_id} />} />
            <span className="text-muted-foreground max-sm:hidden">
              <Day value={due_date} />
            </span>
            <StatusBadge
              status={status === 'assigned' ? 'pending' : status}
              {...(status === 'completed' && { variant: 'green', label: t('result.done', 'Done') })}
            />
            <MoreMenu
              name={course.name}
              entries={[
                status !== 'completed' && {
                  label: t('action.finish', 'Mark as done'),
                  icon: Check,
                  onSelect: () => change.mutate({ id, changes: { status: 'completed' } }),
                },
                'line',
                { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => remove.mutate(id) },
              ]}
            />
          </>
        )}
      </SafetyList>
      {opened === 'courses' && <CoursesDialog onClose={close} />}
      {opened === 'assign' && <AssignDialog courses={courses} onClose={close} />}
    </>
  )
}
