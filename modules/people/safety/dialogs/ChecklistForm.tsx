import { useState } from 'react'
import { parseChecklist, readSections, writeChecklist } from '~/modules/people/safety/safety'
import type { Checklist } from '~/modules/people/safety/safetyData'
import { useRows } from '~/modules/people/services/useRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'

/** The questions of a checklist, a line for each, and how many have to be right. */
export function ChecklistForm({ checklist, onClose }: { checklist?: Checklist; onClose: () => void }) {
  const { t } = useTranslation('safety')
  const { save } = useRows('plotvex_inspection_templates')
  const [id] = useState(() => checklist?.id ?? crypto.randomUUID())
  const former = readSections(checklist?.sections)
  const form = useForm(
    {
      name: checklist?.name ?? '',
      text: writeChecklist(former),
      mark: (checklist?.pass_threshold ?? 80) as number | null,
    },
    ({ name, text }) => ({
      name: !name.trim() && t('nameless', 'Enter a name'),
      text: parseChecklist(text).length === 0 && t('checklist.noQuestions', 'Write at least one question'),
    }),
  )
  const { values, field } = form
  const keep = () => {
    if (!form.check()) return
    const sections = parseChecklist(values.text, former)
    const row = { id, name: values.name.trim(), sections, pass_threshold: values.mark ?? 80 }
    save.mutate({ row }, { onSuccess: onClose })
  }
  return (
    <Dialog
      title={checklist?.name ?? t('checklist.new', 'New Checklist')}
      onClose={onClose}
      action={{
        label: checklist ? t('common:saveChanges', 'Save changes') : t('checklist.create', 'Create checklist'),
        loading: save.isPending,
        onClick: keep,
      }}
    >
      <div className="grid gap-4 sm:grid-cols-[1fr_10rem]">
        <TextField
          {...field('name')}
          required
          label={t('name', 'Name')}
          placeholder={t('checklist.example', 'Kiln hall')}
        />
        <NumberField
          {...field('mark')}
          min={1}
          max={100}
          decimals={0}
          unit="%"
          label={t('checklist.mark', 'Pass mark')}
        />
        <div className="sm:col-span-2">
          <Textarea
            {...field('text')}
            rows={10}
            label={t('checklist.questions', 'Questions')}
            help={t('checklist.help', 'One per line. A line that begins with ## is a heading')}
            placeholder={t(
              'checklist.placeholder',
              '## Kilns\nAre the doors closed?\nIs the extinguisher in its place?',
            )}
          />
        </div>
      </div>
    </Dialog>
  )
}
