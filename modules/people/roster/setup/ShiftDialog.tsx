import { typedList } from '~/packages/core/languages/typedList'
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useRows } from '~/modules/people/services/useRows'
import { text } from '~/packages/core/text'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useForm } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { TimeField } from '~/shared/ui/TimeField'
import { asTone } from '~/shared/ui/tones'
import { shortCodeOf } from '~/modules/people/roster/roster'
import { shiftDutiesQuery, sitesQuery, type Duty, type Shift } from '~/modules/people/roster/rosterData'

const colors = {
  amber: text('roster:color.amber', 'Amber'),
  blue: text('roster:color.blue', 'Blue'),
  purple: text('roster:color.purple', 'Purple'),
  teal: text('roster:color.teal', 'Teal'),
  green: text('roster:color.green', 'Green'),
  pink: text('roster:color.pink', 'Pink'),
  orange: text('roster:color.orange', 'Orange'),
}

type Props = { shift: Shift | undefined; onClose: () => void }

/** A shift that comes back, with what is done in it each time. */
export function ShiftDialog({ shift, onClose }: Props) {
  const { data: duties } = useQuery(shiftDutiesQuery(useWorkspaceId()))
  // The form begins with what is stored.
  return duties && <Form shift={shift} duties={duties.filter((one) => one.shift_id === shift?.id)} onClose={onClose} />
}

function Form({ shift, duties, onClose }: Props & { duties: Duty[] }) {
  const { t } = useTranslation('roster')
  const [id] = useState(() => shift?.id ?? crypto.randomUUID())
  const { data: sites = [] } = useQuery(sitesQuery(useWorkspaceId()))
  const { save } = useRows('workforce_shifts')
  const dutyRows = useRows('workforce_shift_duties')
  const missing = t('i18n.nameAndShortCodeAreRequired', 'Name and short code are required')
  const form = useForm(
    {
      name: shift?.name ?? '',
      short_code: shift?.short_code ?? '',
      color: asTone(shift?.color ?? 'blue') as string,
      start_time: (shift?.start_time.slice(0, 5) ?? '09:00') as string | null,
      end_time: (shift?.end_time.slice(0, 5) ?? '17:00') as string | null,
      break_duration_minutes: (shift?.break_duration_minutes ?? 30) as number | null,
      site_id: shift?.site_id ?? '',
      skills: shift?.required_skills.join(', ') ?? '',
      certifications: shift?.required_certifications.join(', ') ?? '',
      duties: duties.map(({ title }) => title).join('\n'),
      is_active: shift?.is_active ?? true,
    },
    ({ name, short_code, start_time, end_time }) => ({
      name: !name.trim() && missing,
      short_code: !short_code.trim() && missing,
      start_time: !start_time && t('timeless', 'Enter a time'),
      end_time: !end_time && t('timeless', 'Enter a time'),
    }),
  )
  const { values, field } = form
  const store = async () => {
    if (!form.check()) return
    const { skills, certifications, duties: typed, start_time, end_time, ...rest } = values
    const row = {
      ...rest,
      id,
      name: rest.name.trim(),
      short_code: rest.short_code.trim().toUpperCase(),
      start_time: start_time ?? '',
      end_time: end_time ?? '',
      break_duration_minutes: rest.break_duration_minutes ?? 0,
      site_id: rest.site_id || null,
      required_skills: typedList(skills),
      required_certifications: typedList(certifications),
    }
    await save.mutateAsync({ row })
    const titles = typed
      .split('\n')
      .map((line) => line.trim())
      .filter(Boolean)
    const rows = titles.map((title, sort_order) => ({
      id: duties.find((one) => one.title === title)?.id ?? crypto.randomUUID(),
      shift_id: id,
      title,
      sort_order,
    }))
    if (rows.length > 0) await dutyRows.save.mutateAsync({ row: rows })
    for (const { id: old, title } of duties) if (!titles.includes(title)) await dutyRows.remove.mutateAsync(old)
    onClose()
  }
  return (
    <Dialog
      title={shift ? t('editShift', 'Edit shift') : t('newShift', 'New shift')}
      onClose={onClose}
      action={{
        label: shift ? t('common:saveChanges', 'Save changes') : t('createShift', 'Create shift'),
        loading: save.isPending || dutyRows.save.isPending,
        onClick: () => void store().catch(() => undefined),
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField
          {...field('name')}
          required
          label={t('name', 'Name')}
          onBlur={() => !values.short_code && form.change({ short_code: shortCodeOf(values.name) })}
        />
        <TextField {...field('short_code')} required label={t('shortCode', 'Short code')} />
        <TimeField {...field('start_time')} required label={t('start', 'Start')} />
        <TimeField {...field('end_time')} required label={t('end', 'End')} />
        <NumberField
          {...field('break_duration_minutes')}
          min={0}
          max={480}
          decimals={0}
          unit={t('minutes', 'min')}
          label={t('break', 'Break')}
        />
        <Select
          {...field('color')}
          label={t('colorLabel', 'Color')}
          options={useTextOptions(colors).map((option) => ({ ...option, tone: asTone(option.value) }))}
        />
        <Select
          {...field('site_id')}
          label={t('site', 'Site')}
          options={[
            { value: '', label: t('siteless', 'Everywhere') },
            ...sites.map(({ id: value, name }) => ({ value, label: name })),
          ]}
        />
        <TextField
          {...field('skills')}
          label={t('skills', 'Skills needed')}
          placeholder={t('commas', 'Separated by commas')}
        />
        <div className="sm:col-span-2">
          <TextField
            {...field('certifications')}
            label={t('certificates', 'Certificates needed')}
            placeholder={t('commas', 'Separated by commas')}
          />
        </div>
        <div className="sm:col-span-2">
          <Textarea
            {...field('duties')}
            label={t('duties', 'Duties')}
            help={t('dutiesHelp', 'One per line. They are ticked off in every shift')}
          />
        </div>
        <Checkbox {...field('is_active')} label={t('offeredShift', 'Offered in the roster')} />
      </div>
    </Dialog>
  )
}
