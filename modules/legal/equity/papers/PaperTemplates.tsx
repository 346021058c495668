import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { FileText, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useLetter } from '~/packages/core/languages/useLetter'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { QueryView } from '~/shared/ui/QueryView'
import { RowButton } from '~/shared/ui/RowButton'
import { useNameOptions } from '~/modules/legal/equity/useNameOptions'
import { EquityTemplateEditor } from './EquityTemplateEditor'
import { paperTypes } from './papers'
import { deleteTemplate, templatesQuery, type EquityDocumentTemplate } from './papersData'

/** The company's own texts for papers about shares. */
export function PaperTemplates({ entityId }: { entityId: string }) {
  const { t } = useTranslation('equity')
  const queryClient = useQueryClient()
  const { nameOf } = useNameOptions()
  const templates = useQuery(templatesQuery(entityId))
  const { letter } = useLetter(null)
  const [opened, setOpened] = useState<EquityDocumentTemplate | 'new'>()
  const remove = useMutation({
    mutationFn: deleteTemplate,
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['equity-document-templates'] }),
    meta: { failureTitle: t('paper.notDeleted', 'The template could not be deleted') },
  })
  const askToDelete = async ({ id, name }: EquityDocumentTemplate) => {
    const isSure = await askToConfirm({
      title: t('paper.deleteTitle', 'Delete {{name}}?', { name }),
      text: t('paper.deleteText', 'Documents that were written from it stay as they are.'),
      action: t('common:delete', 'Delete'),
    })
    if (isSure) remove.mutate(id)
  }
  const add = (
    <Button icon={Plus} onClick={() => setOpened('new')}>
      {t('paper.newTemplate', 'New Template')}
    </Button>
  )
  return (
    <div className="max-w-form py-6">
      <QueryView
        query={templates}
        errorTitle={t('paper.templatesFailed', 'The templates could not be loaded')}
        empty={
          <EmptyState
            icon={FileText}
            title={t('paper.noTemplates', 'No templates yet')}
            text={t('paper.noTemplatesText', 'Keep your own wording here, with gaps that each grant fills')}
            actions={add}
          />
        }
      >
        {(list) => (
          <div className="grid gap-4">
            <div className="flex justify-end">{add}</div>
            <ul className="divide-y border-y">
              {list.map((template) => (
                <li key={template.id} className="flex min-h-14 items-center gap-3 text-sm">
                  <span className="min-w-0 flex-1">
                    <RowButton onClick={() => setOpened(template)}>{template.name}</RowButton>
                    <span className="block truncate text-xs text-muted-foreground">
                      {[nameOf(paperTypes, template.document_type), template.jurisdiction, template.description]
                        .filter(Boolean)
                        .join(' · ')}
                    </span>
                  </span>
                  <MoreMenu
                    name={template.name}
                    entries={[
                      { label: t('paper.edit', 'Edit'), icon: Pencil, onSelect: () => setOpened(template) },
                      {
                        label: t('common:delete', 'Delete'),
                        icon: Trash2,
                        danger: true,
                        onSelect: () => void askToDelete(template),
                      },
                    ]}
                  />
                </li>
              ))}
            </ul>
          </div>
        )}
      </QueryView>
      {opened && letter && (
        <EquityTemplateEditor
          entityId={entityId}
          letter={letter}
          template={opened === 'new' ? undefined : opened}
          onClose={() => setOpened(undefined)}
        />
      )}
    </div>
  )
}
