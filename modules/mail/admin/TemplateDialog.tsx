/*
 * Writes or changes a mail template with a name, a subject and an HTML text. The form holds the
 * values, while the text editor, loaded apart, reports its changes back into it; the field menu
 * writes through a reference to that editor. Saving either changes the existing row or keeps a new
 * one, then refreshes the template queries and closes. A failure leaves the dialog open, with a
 * title for the notice in the mutation's meta.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import type { Editor } from '@tiptap/core'
import { Suspense, useRef, useState } from 'react'
import { InsertFieldMenu } from '~/modules/growth/services/InsertFieldMenu'
import { keepTemplate, templatesKey } from '~/modules/growth/services/mailTemplates'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { changeRow } from '~/shared/records/changeRow'
import { changesOf } from '~/shared/records/changesOf'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { Skeleton } from '~/shared/ui/Skeleton'
import { TextField } from '~/shared/ui/TextField'
import type { Template } from './TemplatesPage'

/**
 * Loaded on demand, so name and subject can be filled in while a skeleton holds the place of the
 * editor.
 */
const TextEditor = lazyPart(() => import('~/shared/writing/TextEditor').then((file) => file.TextEditor))

/** A mail to begin with: its subject and text, with fields that each recipient fills. */
export function TemplateDialog({ template, onClose }: { template?: Template; onClose: () => void }) {
  const { t } = useTranslation('mailAdmin')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  // A ref, not state, because nothing on screen depends on it. It is null until the editor reports
  // itself, and a field chosen before then is simply not inserted.
  const editor = useRef<Editor>(null)
  // The initialiser runs once, so a new template keeps one id for as long as the dialog lives. A
  // second try after a failed save sends the same id again instead of a fresh one.
  const [id] = useState(() => template?.id ?? crypto.randomUUID())
  // The name is the one field that is checked; subject and text may be saved empty.
  const { values, first, change, field, check } = useForm(
    {
      name: template?.name ?? '',
      subject_template: template?.subject_template ?? '',
      body_template_html: template?.body_template_html ?? '',
    },
    ({ name }) => ({ name: !name.trim() && t('templates.nameless', 'Give the template a name') }),
  )
  const save = useMutation({
    mutationFn: async () => {
      // The name is trimmed before the comparison with the first values, so the stored name and
      // the one compared are the same: " Welcome " is treated as "Welcome".
      const row = { ...values, name: values.name.trim() }
      // An existing row is given its changes against the first values, while a new one needs the
      // full row with its id, workspace and category.
      if (template) await changeRow('hub_email_templates', id, changesOf(row, first))
      else await keepTemplate({ ...row, id, workspace_id: workspaceId, category: 'general' })
    },
    onSuccess: async () => {
      // Awaited before closing, so the list behind has reloaded by the time the dialog goes, and
      // the button shows its loading state until then.
      await queryClient.invalidateQueries({ queryKey: [templatesKey] })
      onClose()
    },
    meta: { failureTitle: t('templates.notSaved', 'The template could not be saved') },
  })
  return (
    <Dialog
      size="lg"
      title={template?.name ?? t('templates.new', 'New Template')}
      onClose={onClose}
      action={{
        label: template ? t('common:save', 'Save') : t('templates.create', 'Create template'),
        // A failed check stops here, so the mutation never runs with a blank name.
        onClick: () => check() && save.mutate(),
        loading: save.isPending,
      }}
    >
      <div className="grid gap-4">
        <TextField {...field('name')} label={t('members.name', 'Name')} required />
        <TextField {...field('subject_template')} label={t('templates.subject', 'Subject')} />
        <div className="min-w-0">
          <div className="mb-1 flex min-h-6 flex-wrap items-center justify-between gap-x-2">
            <span className="text-sm font-medium">{t('templates.text', 'Text')}</span>
            <InsertFieldMenu onInsert={(token) => void editor.current?.chain().focus().insertContent(token).run()} />
          </div>
          <div className="min-h-48 rounded-md border border-input bg-card px-3 py-2 text-base focus-within:border-primary">
            <Suspense fallback={<Skeleton />}>
              <TextEditor
                label={t('templates.text', 'Text')}
                value={values.body_template_html}
                onChange={(body_template_html) => change({ body_template_html })}
                onEditor={(next) => {
                  editor.current = next
                }}
              />
            </Suspense>
          </div>
        </div>
      </div>
    </Dialog>
  )
}
