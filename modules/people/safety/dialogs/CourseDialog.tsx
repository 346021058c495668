import type { Course } from '~/modules/people/safety/safetyData'
import { useRows } from '~/modules/people/services/useRows'
import { RecordForm } from '~/modules/people/services/RecordForm'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { Checkbox } from '~/shared/ui/Checkbox'
import { NumberField } from '~/shared/ui/NumberField'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'

/** A course that people can be given. */
export function CourseDialog({ course, onClose }: { course?: Course; onClose: () => void }) {
  const { t } = useTranslation('safety')
  const { save } = useRows('plotvex_training_courses')
  const form = useForm(
    {
      name: course?.name ?? '',
      description: course?.description ?? '',
      content_url: course?.content_url ?? '',
      duration_minutes: (course?.duration_minutes ?? 30) as number | null,
      is_mandatory: course?.is_mandatory ?? false,
      requires_renewal: course?.requires_renewal ?? false,
      renewal_period_days: (course?.renewal_period_days ?? 365) as number | null,
    },
    ({ name, content_url }) => ({
      name: !name.trim() && t('nameless', 'Enter a name'),
      content_url:
        content_url.trim() !== '' &&
        !/^https?:\/\/\S+$/.test(content_url.trim()) &&
        t('course.noUrl', 'Enter a web address'),
    }),
  )
  const { values, field } = form
  return (
    <RecordForm
      edited={course}
      title={t('course.new', 'New Course')}
      action={t('course.create', 'Create course')}
      form={form}
      onSave={(id) =>
        save.mutateAsync({
          row: {
            id,
            name: values.name.trim(),
            description: values.description.trim() || null,
            content_url: values.content_url.trim() || null,
            duration_minutes: values.duration_minutes ?? 30,
            is_mandatory: values.is_mandatory,
            requires_renewal: values.requires_renewal,
            renewal_period_days: values.requires_renewal ? values.renewal_period_days : null,
          },
          done: course ? undefined : t('course.created', 'Course created'),
        })
      }
      onClose={onClose}
    >
      <TextField {...field('name')} required label={t('name', 'Name')} />
      <NumberField
        {...field('duration_minutes')}
        min={1}
        decimals={0}
        unit={t('course.minutes', 'min')}
        label={t('course.length', 'Length')}
      />
      <div className="sm:col-span-2">
        <TextField
          {...field('content_url')}
          type="url"
          label={t('course.link', 'Where to find it')}
          placeholder="https://…"
        />
      </div>
      <Textarea {...field('description')} rows={2} label={t('course.about', 'What people learn')} />
      <Checkbox {...field('is_mandatory')} label={t('course.mandatory', 'Everybody has to do it')} />
      <Checkbox {...field('requires_renewal')} label={t('course.renewal', 'It has to be repeated')} />
      {values.requires_renewal && (
        <NumberField
          {...field('renewal_period_days')}
          min={1}
          decimals={0}
          unit={t('course.days', 'days')}
          label={t('course.period', 'After')}
        />
      )}
    </RecordForm>
  )
}
