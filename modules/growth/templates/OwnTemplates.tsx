import { useQuery } from '@tanstack/react-query'
import { Copy, Eye, EyeOff, LayoutTemplate, PaintbrushVertical, PencilLine, Trash2 } from 'lucide-react'
import { useState, type ComponentProps, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { TemplateCard } from '~/shared/documents/TemplateCard'
import { templatesQuery, type ListedTemplate } from '~/shared/documents/templatesData'
import { ConfirmDialog } from '~/shared/ui/ConfirmDialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { QueryView } from '~/shared/ui/QueryView'
import { TemplateDialog } from './TemplateDialog'
import { useTemplateHub } from './useTemplateHub'

type Props = Pick<ComponentProps<typeof TemplateCard>, 'workspace' | 'records'> & {
  canEdit: boolean
  newTemplate: ReactNode
}

/** The templates of the workspace, drafts among them, the ones changed last first. */
export function OwnTemplates({ workspace, records, canEdit, newTemplate }: Props) {
  const { t } = useTranslation('proposals')
  const navigate = useNavigate()
  const templates = useQuery(templatesQuery(workspace.id))
  const { duplicate, toggle, remove } = useTemplateHub()
  const [edited, setEdited] = useState<ListedTemplate>()
  const [leaving, setLeaving] = useState<ListedTemplate>()
  const menuOf = (template: ListedTemplate) => (
    <MoreMenu
      label={t('actionsFor', 'Actions for {{name}}', { name: template.name })}
      size="sm"
      entries={[
        {
          label: t('designIt', 'Design'),
          icon: PaintbrushVertical,
          onSelect: () => void navigate(`/customers/templates/${template.id}`),
        },
        { label: t('editTemplate', 'Edit'), icon: PencilLine, onSelect: () => setEdited(template) },
        { label: t('duplicate', 'Duplicate'), icon: Copy, onSelect: () => duplicate.mutate(template) },
        template.status === 'published'
          ? { label: t('unpublish', 'Move to draft'), icon: EyeOff, onSelect: () => toggle.mutate(template) }
          : { label: t('publish', 'Publish'), icon: Eye, onSelect: () => toggle.mutate(template) },
        'line',
        { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => setLeaving(template) },
      ]}
    />
  )
  return (
    <>
      <QueryView
        query={templates}
        size="panel"
        errorTitle={t('templatesFailed', 'The templates could not be loaded')}
        empty={
          <EmptyState
            icon={LayoutTemplate}
            title={t('noTemplates', 'No templates yet')}
            text={t('noTemplatesText', 'Add a set, or write one of your own')}
            actions={newTemplate}
          />
        }
      >
        {(rows) => (
          <ul className="grid gap-2 sm:grid-cols-[repeat(auto-fill,minmax(180px,1fr))] sm:gap-5">
            {rows
              .toSorted((one, other) => other.updated_at.localeCompare(one.updated_at))
              .map((row) => (
                <TemplateCard
                  key={row.id}
                  template={row}
                  workspace={workspace}
                  records={records}
                  menu={canEdit && menuOf(row)}
                />
              ))}
          </ul>
        )}
      </QueryView>
      {edited && <TemplateDialog template={edited} onClose={() => setEdited(undefined)} />}
      {leaving && (
        <ConfirmDialog
          title={t('deleteTitle', 'Delete “{{title}}”?', { title: leaving.name })}
          text={t('deleteTemplateText', 'It is deleted permanently. Proposals that began with it stay as they are.')}
          action={t('common:delete', 'Delete')}
          loading={remove.isPending}
          onConfirm={() => remove.mutate(leaving, { onSuccess: () => setLeaving(undefined) })}
          onClose={() => setLeaving(undefined)}
        />
      )}
    </>
  )
}
