import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { changesOf } from '~/shared/records/changesOf'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { contentStatuses, contentTypes, priorities } from './planner'
import { keepItem, type ContentItem } from './plannerData'
import { usePlannerChange } from './usePlannerChange'

type Props = { item?: ContentItem; day?: string; onClose: () => void }

const fieldsOf = ({ item, day }: Omit<Props, 'onClose'>) => ({
  title: item?.title ?? '',
  description: item?.description ?? '',
  content_type: item?.content_type ?? 'general',
  status: item?.status ?? 'idea',
  priority: item?.priority ?? 'medium',
  due_date: item ? item.due_date : (day ?? null),
  notes: item?.notes ?? '',
})
type Fields = ReturnType<typeof fieldsOf>

const rowOf = ({ description, notes, ...rest }: Fields) => ({
  ...rest,
  description: description || null,
  notes: notes || null,
})

/** An idea for content, from the first thought to the day on which it is done. */
export function ItemDialog({ item, day, onClose }: Props) {
  const { t } = useTranslation('planner')
  const workspaceId = useWorkspaceId()
  const { run, isBusy } = usePlannerChange()
  const [id] = useState(() => item?.id ?? crypto.randomUUID())
  const [isTried, setTried] = useState(false)
  const [first] = useState(() => fieldsOf({ item, day }))
  const [fields, setFields] = useState(first)
  const change = (changes: Partial<Fields>) => setFields((before) => ({ ...before, ...changes }))
  const choices = (options: typeof contentTypes) =>
    options.map(({ value, label, tone }) => ({ value, label: t(label.key, label.english), tone }))
  const save = async () => {
    setTried(true)
    if (!fields.title.trim()) return
    const row = rowOf(fields)
    // What a colleague has changed meanwhile stays.
    const store = () =>
      item
        ? changeRow('content_calendar_items', id, changesOf(row, rowOf(first), item))
        : keepItem({ ...row, id, workspace_id: workspaceId })
    if (await run(store)) onClose()
  }
  const remove = async () => {
    const isSure = await askToConfirm({
      title: t('marketing:deleteTitle', 'Delete {{name}}?', { name: item?.title }),
      text: t('deleteItem', 'What you noted about it is lost.'),
      action: t('common:delete', 'Delete'),
    })
    if (isSure && (await run(() => deleteRow('content_calendar_items', id)))) onClose()
  }
  return (
    <Dialog
      title={item ? t('editItem', 'Edit content') : t('newItem', 'New content')}
      onClose={onClose}
      action={{ label: t('saveItem', 'Save content'), onClick: () => void save(), loading: isBusy }}
      footer={
        item && (
          <Button variant="ghost" icon={Trash2} onClick={remove} loading={false}>
            {t('common:delete', 'Delete')}
          </Button>
        )
      }
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <div className="sm:col-span-2">
          <TextField
            label={t('title', 'Title')}
            required
            autoComplete="off"
            value={fields.title}
            onChange={(title) => change({ title })}
            problem={isTried && !fields.title.trim() ? t('titleMissing', 'Enter a title') : undefined}
          />
        </div>
        <Select
          label={t('kind', 'Kind')}
          options={choices(contentTypes)}
          value={fields.content_type}
          onChange={(content_type) => change({ content_type })}
        />
        <Select
          label={t('statusLabel', 'Status')}
          options={choices(contentStatuses)}
          value={fields.status}
          onChange={(status) => change({ status })}
        />
        <Select
          label={t('priorityLabel', 'Priority')}
          options={choices(priorities)}
          value={fields.priority}
          onChange={(priority) => change({ priority })}
        />
        <DatePicker label={t('day', 'Day')} value={fields.due_date} onChange={(due_date) => change({ due_date })} />
        <div className="grid gap-4 sm:col-span-2">
          <Textarea
            label={t('description', 'Description')}
            rows={3}
            value={fields.description}
            onChange={(description) => change({ description })}
          />
          <Textarea label={t('notes', 'Notes')} rows={2} value={fields.notes} onChange={(notes) => change({ notes })} />
        </div>
      </div>
    </Dialog>
  )
}
