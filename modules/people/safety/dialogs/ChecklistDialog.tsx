import { useQuery } from '@tanstack/react-query'
import { Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { parseChecklist, readSections } from '~/modules/people/safety/safety'
import { templatesQuery } from '~/modules/people/safety/safetyData'
import { useSafetyRows } from '~/modules/people/safety/useSafetyRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { QueryView } from '~/shared/ui/QueryView'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'

/** The checklists that there are, and writing another one. */
export function ChecklistDialog({ onClose }: { onClose: () => void }) {
  const { t, i18n } = useTranslation('safety')
  const query = useQuery(templatesQuery(useWorkspaceId()))
  const { save, remove } = useSafetyRows('plotvex_inspection_templates')
  const [isWriting, setWriting] = useState(false)
  const [id, setId] = useState(() => crypto.randomUUID())
  const form = useForm({ name: '', text: '', mark: 80 as number | null }, ({ name, text }) => ({
    name: !name.trim() && t('nameless', 'Enter a name'),
    text: parseChecklist(text).length === 0 && t('checklist.noQuestions', 'Write at least one question'),
  }))
  const { values, field } = form
  const keep = () => {
    if (!form.check()) return
    const row = {
      id,
      name: values.name.trim(),
      sections: parseChecklist(values.text),
      pass_threshold: values.mark ?? 80,
    }
    save.mutate(
      { row },
      {
        onSuccess: () => {
          form.reset()
          setId(crypto.randomUUID())
          setWriting(false)
        },
      },
    )
  }
  if (isWriting || query.data?.length === 0) {
    return (
      <Dialog
        title={t('checklist.new', 'New Checklist')}
        onClose={onClose}
        action={{ label: t('checklist.create', 'Create checklist'), loading: save.isPending, onClick: keep }}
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
            label={t('checklist.mark', 'Passed from')}
          />
          <div className="sm:col-span-2">
            <Textarea
              {...field('text')}
              rows={10}
              label={t('checklist.questions', 'Questions')}
              help={t('checklist.help', 'One a line. A line that begins with ## is a heading')}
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
  return (
    <Dialog
      title={t('checklist.title', 'Checklists')}
      onClose={onClose}
      footer={
        <Button icon={Plus} onClick={() => setWriting(true)}>
          {t('checklist.new', 'New Checklist')}
        </Button>
      }
    >
      <QueryView query={query} size="panel">
        {(templates) => (
          <ul className="divide-y">
            {templates.map(({ id: known, name, sections, pass_threshold }) => {
              const count = readSections(sections).flatMap(({ questions }) => questions).length
              return (
                <li key={known} className="flex items-center gap-3 py-2.5 text-sm">
                  <span className="min-w-0 flex-1">
                    <span className="block truncate font-medium">{name}</span>
                    <span className="block text-xs text-muted-foreground">
                      {t('checklist.facts', {
                        defaultValue_one: '{{count}} question, passed from {{mark}}',
                        defaultValue_other: '{{count}} questions, passed from {{mark}}',
                        count,
                        mark: (pass_threshold / 100).toLocaleString(i18n.language, { style: 'percent' }),
                      })}
                    </span>
                  </span>
                  <IconButton
                    icon={Trash2}
                    label={t('checklist.delete', 'Delete {{name}}', { name })}
                    onClick={() => remove.mutate(known)}
                  />
                </li>
              )
            })}
          </ul>
        )}
      </QueryView>
    </Dialog>
  )
}
