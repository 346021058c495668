/*
 * Lists which person was given which course, and lets the user mark an assignment as done or
 * delete it from the row's menu. The courses are read by a second query, which decides whether
 * assigning is offered at all and supplies the choices to AssignDialog. A button to the courses is
 * there in either case, so a workspace without courses can begin with them. One state holds which
 * of the two dialogs is open.
 */
import { useQuery } from '@tanstack/react-query'
import { Check, GraduationCap, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { AssignDialog } from '~/modules/people/safety/dialogs/AssignDialog'
import { CoursesDialog } from '~/modules/people/safety/dialogs/CoursesDialog'
import { assignmentsQuery, coursesQuery, type Assignment } from '~/modules/people/safety/safetyData'
import { useRows } from '~/modules/people/services/useRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Person } from '~/shared/people/Person'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { SafetyList } from './SafetyList'

/** Courses that people were given, and who has done them. */
export function Training() {
  const { t } = useTranslation('safety')
  const workspaceId = useWorkspaceId()
  // One value for both dialogs, so opening one closes the other. Rows don't open anything: the
  // list row below has no onOpen, and changes go through the menu.
  const [opened, setOpened] = useState<'courses' | 'assign'>()
  // Starts as an empty list, so the button for assigning is missing until at least one course has
  // loaded. AssignDialog is opened by that button and therefore begins with courses to choose
  // from.
  const { data: courses = [] } = useQuery(coursesQuery(workspaceId))
  const { change, remove } = useRows('plotvex_training_assignments')
  const close = () => setOpened(undefined)
  // Passed to SafetyList as the second button, which shows it beside the table and in the empty
  // state alike.
  const toCourses = (
    <Button icon={GraduationCap} onClick={() => setOpened('courses')}>
      {t('course.title', 'Courses')}
    </Button>
  )
  // Maps the stored status to what StatusBadge is given: “assigned” becomes “pending”, “completed”
  // also gets a green variant and its own label, and other values pass unchanged. Spreading false
  // adds no props, so the condition can stand inside the element.
  const badge = ({ status }: Assignment) => (
    <StatusBadge
      status={status === 'assigned' ? 'pending' : status}
      {...(status === 'completed' && { variant: 'green', label: t('result.done', 'Done') })}
    />
  )
  // For a completed assignment the first entry is false instead of an object, so marking as done
  // isn't offered twice.
  const menuOf = ({ id, status }: Assignment): MenuEntry[] => [
    status !== 'completed' && {
      label: t('action.finish', 'Mark as done'),
      icon: Check,
      // Changes the status at once, without a dialog like the one that finishing a safety action
      // opens.
      onSelect: () => change.mutate({ id, changes: { status: 'completed' } }),
    },
    'line',
    { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => remove.mutate(id) },
  ]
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
        nameOf={({ course }) => course.name}
        menuOf={menuOf}
        columns={[
          {
            id: 'name',
            label: t('course.one', 'Course'),
            width: 220,
            grow: 2,
            // The course is read without optional access here, in the cell and in the list row, so
            // the query has to deliver it with each assignment.
            sortBy: ({ course }) => course.name,
            cell: ({ course }) => <span className="font-medium">{course.name}</span>,
          },
          {
            id: 'person',
            label: t('assign.who', 'Person'),
            width: 180,
            stays: true,
            // Shows the person by id. There is no sortBy, since ordering by the id would not
            // follow the names on screen.
            cell: ({ user_id }) => <Person id={user_id} />,
          },
          {
            id: 'status',
            label: t('common:column.status', 'Status'),
            width: 120,
            stays: true,
            // Orders by the stored word, so “assigned” comes before “completed” when ascending,
            // whatever labels the badge shows.
            sortBy: ({ status }) => status,
            cell: badge,
          },
          {
            id: 'until',
            label: t('action.until', 'Due date'),
            width: 110,
            sortBy: ({ due_date }) => due_date,
            // An assignment may have no due date, and the table cell then stays empty.
            cell: ({ due_date }) => due_date && <Day value={due_date} />,
          },
        ]}
        listRow={(assignment) => ({
          title: assignment.course.name,
          detail: (
            <span className="flex items-center gap-2">
              <Person id={assignment.user_id} />
              <Day value={assignment.due_date} />
            </span>
          ),
          badge: badge(assignment),
        })}
      />
      {opened === 'courses' && <CoursesDialog onClose={close} />}
      {opened === 'assign' && <AssignDialog courses={courses} onClose={close} />}
    </>
  )
}
