/*
 * Shows the mail templates of the workspace in a table, where they can be made, changed and
 * deleted. The rows come from one query, and a single state, `openId`, decides whether the dialog
 * is there and which template it gets. The button, the names and the row menu write that state,
 * and closing the dialog clears it. Deleting asks first, then removes the row and marks the cached
 * templates as outdated, so that the table is read again.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { FileText, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { templateChoicesQuery, templatesKey } from '~/modules/growth/services/mailTemplates'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { AnswerOf } from '~/packages/db/answerOf'
import { deleteRow } from '~/shared/records/changeRow'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { QueryView } from '~/shared/ui/QueryView'
import { RowButton } from '~/shared/ui/RowButton'
import { AdminPage } from './AdminPage'

/**
 * The import gives the whole module, so `then` hands over the component in it.
 */
const TemplateDialog = nextPart(() => import('./TemplateDialog').then((file) => file.TemplateDialog))

/**
 * One row of the query's answer. It follows what the query selects, so a column dropped there
 * becomes a type error here.
 */
export type Template = AnswerOf<typeof templateChoicesQuery>[number]

/** Mails with which everybody in the company can begin theirs. Campaigns use the same ones. */
export function TemplatesPage() {
  const { t } = useTranslation('mailAdmin')
  const queryClient = useQueryClient()
  const templates = useQuery(templateChoicesQuery(useWorkspaceId()))
  // Undefined means closed, 'new' a dialog without a template, and other values are the id of the
  // template to change.
  const [openId, open] = useState<string>()
  // Looked up in the current rows instead of being kept in the state. It is undefined for 'new',
  // and also once the template has gone from the list; in that second case the dialog is no longer
  // drawn.
  const opened = templates.data?.find(({ id }) => id === openId)
  const remove = useMutation({
    mutationFn: (id: string) => deleteRow('hub_email_templates', id),
    // Runs after a failure too, so the table goes back to what is stored. Returning the promise
    // keeps the mutation pending until the rows on screen are read again.
    onSettled: () => queryClient.invalidateQueries({ queryKey: [templatesKey] }),
    meta: { failureTitle: t('templates.notDeleted', 'The template could not be deleted') },
  })
  async function askToDelete({ id, name }: Template) {
    const isSure = await askToConfirm({
      title: t('groups.deleteTitle', 'Delete {{name}}?', { name }),
      text: t('templates.deleteText', 'Emails that began with it stay as they are.'),
      action: t('common:delete', 'Delete'),
    })
    // `mutate` does not hand a failure back to this function: it stays with the mutation, which
    // carries the `failureTitle`.
    if (isSure) remove.mutate(id)
  }
  const menuOf = (template: Template): MenuEntry[] => [
    { label: t('accounts.change', 'Change'), icon: Pencil, onSelect: () => open(template.id) },
    {
      label: t('common:delete', 'Delete'),
      icon: Trash2,
      danger: true,
      onSelect: () => void askToDelete(template),
    },
  ]
  const make = (
    <Button variant="primary" icon={Plus} onClick={() => open('new')}>
      {t('templates.new', 'New Template')}
    </Button>
  )
  return (
    <AdminPage id="templates" ground="sheet" scrolls={false} actions={make}>
      <QueryView
        query={templates}
        errorTitle={t('templates.failed', 'The templates could not be loaded')}
        empty={
          <EmptyState
            icon={FileText}
            title={t('templates.none', 'No templates yet')}
            text={t('templates.noneText', 'Write once what you send often. Everybody can begin an email with it')}
            actions={make}
          />
        }
      >
        {(rows) => (
          <DataTable
            label={t('templates.title', 'Templates')}
            rows={rows}
            nameOf={({ name }) => name}
            openId={openId}
            columns={[
              {
                id: 'name',
                label: t('members.name', 'Name'),
                width: 200,
                sortBy: ({ name }) => name,
                cell: ({ id, name }) => <RowButton onClick={() => open(id)}>{name}</RowButton>,
              },
              {
                id: 'subject',
                label: t('templates.subject', 'Subject'),
                width: 260,
                grow: 2,
                sortBy: ({ subject_template }) => subject_template,
                cell: ({ subject_template }) => subject_template,
              },
            ]}
            menuOf={menuOf}
            listRow={(template) => ({
              onOpen: () => open(template.id),
              title: template.name,
              detail: template.subject_template,
            })}
          />
        )}
      </QueryView>
      {(opened || openId === 'new') && (
        <TemplateDialog key={openId} template={opened} onClose={() => open(undefined)} />
      )}
    </AdminPage>
  )
}
