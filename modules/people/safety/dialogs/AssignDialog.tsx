import { useQuery } from '@tanstack/react-query'
import { assignmentsQuery, type Course } from '~/modules/people/safety/safetyData'
import { useRows } from '~/modules/people/services/useRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm } from '~/shared/records/useForm'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Checkbox } from '~/shared/ui/Checkbox'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'

type Props = { courses: Course[]; onClose: () => void }

/** Gives a course to somebody, or to everybody. */
export function AssignDialog({ courses, onClose }: Props) {
  const { t } = useTranslation('safety')
  const people = useWorkspacePeople()
  const { data: given = [] } = useQuery(assignmentsQuery(useWorkspaceId()))
  const { save } = useRows('plotvex_training_assignments')
  const form = useForm(
    {
      course: courses[0]?.id ?? '',
      isForAll: courses[0]?.is_mandatory ?? false,
      person: null as string | null,
      due_date: null as string | null,
    },
    ({ person, isForAll }) => ({ person: !isForAll && !person && t('assign.nobody', 'Choose a person') }),
  )
  const { values, field, change } = form
  const rowsOf = (id: string) => {
    const row = { course_id: values.course, due_date: values.due_date }
    if (!values.isForAll) return { ...row, id, user_id: values.person ?? '' }
    // Whoever has it, or has done it, keeps it: what lapses is given again by itself.
    return people.flatMap((person) =>
      given.some((one) => one.user_id === person.id && one.course_id === values.course)
        ? []
        : [{ ...row, id: crypto.randomUUID(), user_id: person.id }],
    )
  }
  return (
    <CreateDialog
      title={t('assign.open', 'Assign a course')}
      action={t('assign.action', 'Assign course')}
      form={form}
      onCreate={(id) => {
        const row = rowsOf(id)
        if (!Array.isArray(row) || row.length > 0)
          return save.mutateAsync({ row, done: t('assign.done', 'Training assigned') })
        showToast({ kind: 'info', title: t('assign.allHave', 'Everybody has this course already') })
        return undefined
      }}
      onAnother={() => form.reset('course', 'due_date')}
      onClose={onClose}
    >
      <Select
        {...field('course')}
        label={t('course.one', 'Course')}
        onChange={(id) => change({ course: id, isForAll: courses.find((one) => one.id === id)?.is_mandatory ?? false })}
        options={courses.map(({ id, name }) => ({ value: id, label: name }))}
      />
      {!values.isForAll && (
        <PersonPicker {...field('person')} required label={t('assign.who', 'Person')} people={people} />
      )}
      <DatePicker {...field('due_date')} label={t('action.until', 'Due date')} />
      <Checkbox {...field('isForAll')} label={t('assign.all', 'Everybody here')} />
    </CreateDialog>
  )
}
