import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Pencil, Table2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { callTemplatesApi } from '~/shared/drawing/templates/callTemplatesApi'
import { TemplateWordsForm, writtenWords } from '~/shared/drawing/templates/TemplateWordsForm'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { Switch } from '~/shared/ui/Switch'
import { Tag } from '~/shared/ui/Tag'
import { ConfirmDeleteButton } from './ConfirmDeleteButton'

/** Workbooks of the catalogue, with those that nobody else has yet. */
const sheetTemplatesQuery = backendQuery(['templates', 'catalogue', 'sheet'], () =>
  backendClient
    .from('design_templates')
    .select('id, name, description, category, tags, status, use_count')
    .match({ scope: 'master', project_type: 'sheet' })
    .order('name')
    .limit(500),
)

type Template = Awaited<ReturnType<NonNullable<typeof sheetTemplatesQuery.queryFn>>>[number]
type Change = { id: string; changes: object }

/** Changes a template for every workspace. */
function useTemplateChange() {
  const { t } = useTranslation('papers')
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: ({ id, changes }: Change) => callTemplatesApi('PUT', { id }, changes),
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['templates'] }),
    meta: { failureTitle: t('sheets:sheetTemplates.save.failed', 'The template could not be saved') },
  })
}

/** Templates for workbooks that every workspace has. */
export function SheetTemplates() {
  const { t } = useTranslation('papers')
  const queryClient = useQueryClient()
  const query = useQuery(sheetTemplatesQuery)
  const publish = useTemplateChange()
  const [edited, setEdited] = useState<Template>()
  const remove = useMutation({
    mutationFn: (id: string) => callTemplatesApi('DELETE', { id }),
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['templates'] }),
    meta: { failureTitle: t('sheets:sheetTemplates.removeFailed', 'The template could not be deleted') },
  })
  const isPublished = ({ id, status }: Template) =>
    publish.isPending && publish.variables.id === id
      ? Object(publish.variables.changes).status === 'published'
      : status === 'published'
  return (
    <>
      <QueryView
        query={query}
        errorTitle={t('sheets:sheetTemplates.failed', 'Templates could not be loaded')}
        empty={
          <EmptyState
            icon={Table2}
            title={t('console.noSheets', 'No spreadsheets in the catalog yet')}
            text={t(
              'console.noSheetsText',
              'Open a spreadsheet, choose “Save as template”, and turn on “For every workspace”.',
            )}
          />
        }
      >
        {(rows) => (
          <ul className="divide-y rounded-lg border bg-card">
            {rows.map((row) => (
              <li key={row.id} className="flex min-h-12 items-center gap-3 px-4 py-2 text-sm">
                <span className="min-w-0 flex-1">
                  <span className="flex flex-wrap items-center gap-2 font-medium">
                    {row.name}
                    {row.category && <Tag>{row.category}</Tag>}
                  </span>
                  {row.description && <span className="block truncate text-muted-foreground">{row.description}</span>}
                </span>
                <span className="tnum shrink-0 text-muted-foreground max-sm:hidden">
                  {t('console.used', {
                    count: row.use_count,
                    defaultValue_one: 'Used {{count}} time',
                    defaultValue_other: 'Used {{count}} times',
                  })}
                </span>
                <Switch
                  hideLabel
                  label={t('console.publishNamed', 'Publish {{name}}', row)}
                  value={isPublished(row)}
                  disabled={publish.isPending}
                  onChange={(next) => publish.mutate({ id: row.id, changes: { status: next ? 'published' : 'draft' } })}
                />
                <IconButton
                  size="sm"
                  icon={Pencil}
                  label={t('console.editNamed', 'Edit {{name}}', row)}
                  onClick={() => setEdited(row)}
                />
                <ConfirmDeleteButton
                  id={row.id}
                  label={t('console.deleteNamed', 'Delete {{name}}', row)}
                  busy={remove.isPending}
                  onDelete={(id) => remove.mutate(id)}
                />
              </li>
            ))}
          </ul>
        )}
      </QueryView>
      {edited && <EditSheetTemplate template={edited} onClose={() => setEdited(undefined)} />}
    </>
  )
}

function EditSheetTemplate({ template, onClose }: { template: Template; onClose: () => void }) {
  const { t } = useTranslation('papers')
  const save = useTemplateChange()
  const first = {
    name: template.name,
    description: template.description ?? '',
    category: template.category ?? '',
    tags: template.tags ?? [],
    publish: template.status === 'published',
  }
  const form = useForm(first, ({ name }) => ({ name: !name.trim() && t('nameless', 'Give it a name') }))
  const keep = () => {
    if (!form.check()) return
    const status = form.values.publish ? 'published' : 'draft'
    save.mutate({ id: template.id, changes: { ...writtenWords(form.values), status } }, { onSuccess: onClose })
  }
  return (
    <Dialog
      title={t('sheets:sheetTemplates.editTitle', 'Edit template')}
      onClose={onClose}
      action={{ label: t('common:saveChanges', 'Save changes'), loading: save.isPending, onClick: keep }}
    >
      <TemplateWordsForm form={form} isForAll />
    </Dialog>
  )
}
