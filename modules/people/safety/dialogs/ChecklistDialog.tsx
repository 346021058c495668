import { useQuery } from '@tanstack/react-query'
import { Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { readSections } from '~/modules/people/safety/safety'
import { templatesQuery, type Checklist } from '~/modules/people/safety/safetyData'
import { useRows } from '~/modules/people/services/useRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { QueryView } from '~/shared/ui/QueryView'
import { ChecklistForm } from './ChecklistForm'

/** The checklists that there are, and the way to change them and to write another one. */
export function ChecklistDialog({ onClose }: { onClose: () => void }) {
  const { t, i18n } = useTranslation('safety')
  const query = useQuery(templatesQuery(useWorkspaceId()))
  const { remove } = useRows('plotvex_inspection_templates')
  const [opened, setOpened] = useState<{ edit?: Checklist }>()
  if (opened) return <ChecklistForm checklist={opened.edit} onClose={() => setOpened(undefined)} />
  if (query.data?.length === 0) return <ChecklistForm onClose={onClose} />
  const ask = async ({ id, name }: Checklist) => {
    const isSure = await askToConfirm({
      title: t('deleteTitle', 'Delete “{{name}}”?', { name }),
      text: t('checklist.deleteText', 'Its schedules are deleted, too. Past inspections stay.'),
      action: t('common:delete', 'Delete'),
      danger: true,
    })
    if (isSure) remove.mutate(id)
  }
  return (
    <Dialog
      title={t('checklist.title', 'Checklists')}
      onClose={onClose}
      footer={
        <Button icon={Plus} onClick={() => setOpened({})}>
          {t('checklist.new', 'New Checklist')}
        </Button>
      }
    >
      <QueryView query={query} size="panel">
        {(checklists) => (
          <ul className="divide-y">
            {checklists.map((checklist) => (
              <li key={checklist.id} className="flex items-center gap-3 py-2.5 text-sm">
                <span className="min-w-0 flex-1">
                  <span className="block truncate font-medium">{checklist.name}</span>
                  <span className="block text-xs text-muted-foreground">
                    {t('checklist.facts', {
                      defaultValue_one: '{{count}} question, pass mark {{mark}}',
                      defaultValue_other: '{{count}} questions, pass mark {{mark}}',
                      count: readSections(checklist.sections).flatMap(({ questions }) => questions).length,
                      mark: (checklist.pass_threshold / 100).toLocaleString(i18n.language, { style: 'percent' }),
                    })}
                  </span>
                </span>
                <MoreMenu
                  name={checklist.name}
                  entries={[
                    { label: t('edit', 'Edit'), icon: Pencil, onSelect: () => setOpened({ edit: checklist }) },
                    'line',
                    {
                      label: t('common:delete', 'Delete'),
                      icon: Trash2,
                      danger: true,
                      onSelect: () => void ask(checklist),
                    },
                  ]}
                />
              </li>
            ))}
          </ul>
        )}
      </QueryView>
    </Dialog>
  )
}
