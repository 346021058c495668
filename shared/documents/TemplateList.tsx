import { useQuery } from '@tanstack/react-query'
import { BadgeCheck, CodeXml, Copy, Eye, EyeOff, PencilLine, Trash2 } from 'lucide-react'
import { useState, type ComponentProps } from 'react'
import { useNavigate } from 'react-router'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { ConfirmDialog } from '~/shared/ui/ConfirmDialog'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { documentTypes, isDocumentType, resolveDocumentType } from './documentTypes'
import { defaultKeyOf, nextDefaultQuery, templateEditor } from './templateChanges'
import { TemplateCard } from './TemplateCard'
import type { ListedTemplate } from './templatesData'
import { useTemplateChanges } from './useTemplateChanges'

const TemplateDialog = promptPart(() => import('./writing/TemplateDialog').then((file) => file.TemplateDialog))

type Props = Pick<ComponentProps<typeof TemplateCard>, 'workspace' | 'records'> & {
  rows: ListedTemplate[]
  startsAs: 'draft' | 'published'
}

/** Templates as small pages, each with what can be done with it. */
export function TemplateList({ rows, workspace, records, startsAs }: Props) {
  const { t } = useTranslation('papers')
  const navigate = useNavigate()
  const { canAccess } = useModuleAccess()
  const { isAdmin } = useUserRole()
  const { duplicate, toggle, makeDefault } = useTemplateChanges()
  const [editedId, setEditedId] = useState<string>()
  const [leaving, setLeaving] = useState<ListedTemplate>()
  const menuOf = (template: ListedTemplate) => {
    const type = resolveDocumentType(template)
    const key = defaultKeyOf(type)
    return (
      <MoreMenu
        label={t('actionsFor', 'Actions for {{name}}', { name: template.name })}
        size="sm"
        entries={[
          {
            label: t('edit', 'Edit'),
            icon: PencilLine,
            onSelect: () => void navigate(templateEditor(template.id)),
          },
          { label: t('editHtml', 'Edit the HTML'), icon: CodeXml, onSelect: () => setEditedId(template.id) },
          { label: t('duplicate', 'Duplicate'), icon: Copy, onSelect: () => duplicate.mutate(template) },
          isAdmin &&
            isDocumentType(type) &&
            key !== undefined &&
            workspace.settings[key] !== template.id && {
              label: t('useAsDefault', 'Use as default'),
              icon: BadgeCheck,
              onSelect: () => makeDefault.mutate({ id: template.id, type }),
            },
          template.status === 'draft'
            ? { label: t('publish', 'Publish'), icon: Eye, onSelect: () => toggle.mutate(template) }
            : { label: t('unpublish', 'Move to draft'), icon: EyeOff, onSelect: () => toggle.mutate(template) },
          'line',
          { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => setLeaving(template) },
        ]}
      />
    )
  }
  const canEdit = canAccess('sales', 'contribute')
  return (
    <>
      <ul className="grid gap-2 sm:grid-cols-[repeat(auto-fill,minmax(180px,1fr))] sm:gap-5">
        {rows.map((row) => (
          <TemplateCard
            key={row.id}
            template={row}
            workspace={workspace}
            records={records}
            menu={canEdit && menuOf(row)}
          />
        ))}
      </ul>
      {editedId && (
        <TemplateDialog id={editedId} records={records} startsAs={startsAs} onClose={() => setEditedId(undefined)} />
      )}
      {leaving && (
        <DeleteTemplate template={leaving} settings={workspace.settings} onClose={() => setLeaving(undefined)} />
      )}
    </>
  )
}

type DeleteProps = { template: ListedTemplate; settings: Props['workspace']['settings']; onClose: () => void }

/** Says what takes the place of a default before it goes. */
function DeleteTemplate({ template, settings, onClose }: DeleteProps) {
  const { t } = useTranslation('papers')
  const { remove } = useTemplateChanges()
  const type = resolveDocumentType(template)
  const key = defaultKeyOf(type)
  const isDefault = key !== undefined && settings[key] === template.id
  const next = useQuery({ ...nextDefaultQuery(template.id), enabled: isDefault })
  const label = isDocumentType(type) ? documentTypes[type].label : undefined
  const words = { type: label ? t(label.key, label.english) : '', name: next.data ?? '' }
  const follows = next.data
    ? t('nextDefault', 'It is the default for “{{type}}”. “{{name}}” takes its place.', words)
    : t('noNextDefault', 'It is the default for “{{type}}”. New ones get the usual style of your documents.', words)
  return (
    <ConfirmDialog
      title={t('deleteTitle', 'Delete “{{name}}”?', { name: template.name })}
      text={[
        isDefault && !next.isPending && follows,
        t('deleteText', 'It is deleted permanently. Documents that began with it stay as they are.'),
      ]
        .filter(Boolean)
        .join(' ')}
      action={t('common:delete', 'Delete')}
      loading={remove.isPending}
      onConfirm={() => remove.mutate(template, { onSuccess: onClose })}
      onClose={onClose}
    />
  )
}
