import { useSafetyRows } from '~/modules/people/safety/useSafetyRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm } from '~/shared/records/useForm'
import { DatePicker } from '~/shared/ui/DatePicker'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { Select } from '~/shared/ui/Select'

type Props = { courses: { id: string; name: string }[]; onClose: () => void }

/** Gives a course to somebody. */
export function AssignDialog({ courses, onClose }: Props) {
  const { t } = useTranslation('safety')
  const people = useWorkspacePeople()
  const { save } = useSafetyRows('plotvex_training_assignments')
  const form = useForm(
    { course: courses[0]?.id ?? '', person: null as string | null, due_date: null as string | null },
    ({ person }) => ({ person: !person && t('assign.nobody', 'Choose a person') }),
  )
  const { values, field } = form
  return (
    <CreateDialog
      title={t('assign.open', 'Assign a course')}
      action={t('assign.action', 'Assign course')}
      form={form}
      onCreate={(id) =>
        save.mutateAsync({
          row: { id, course_id: values.course, user_id: values.person ?? '', due_date: values.due_date },
          done: t('assign.done', 'Training assigned'),
        })
      }
      onAnother={() => form.reset('course', 'due_date')}
      onClose={onClose}
    >
      <Select
        {...field('course')}
        label={t('course.one', 'Course')}
        options={courses.map(({ id, name }) => ({ value: id, label: name }))}
      />
      <PersonPicker {...field('person')} required label={t('assign.who', 'Person')} people={people} />
      <DatePicker {...field('due_date')} label={t('action.until', 'Until')} />
    </CreateDialog>
  )
}
