/*
 * Shows one mail template for editing, or an empty form for a new one, with the same form serving
 * both. Whether a template was handed in decides how it is saved: a stored one gets only its
 * changed fields, a new one is written whole and then opened under its own address. Changes are
 * held in a partial draft laid over the loaded template, and the save bar follows from whether
 * that draft exists. Without the right to send, the fields are shown but cannot be changed.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import type { Editor } from '@tiptap/core'
import { Suspense, useRef, useState } from 'react'
import { useNavigate, useParams } from 'react-router'
import { AddPictureButton, storeMailPicture } from '~/modules/marketing/campaigns/mailPictures'
import { InsertFieldMenu } from '~/modules/growth/services/InsertFieldMenu'
import { keepTemplate, templatesKey } from '~/modules/growth/services/mailTemplates'
import { useMarketingRights } from '~/modules/marketing/services/useMarketingRights'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { RequireModule } from '~/shared/guards/RequireModule'
import { changeRow } from '~/shared/records/changeRow'
import { RecordView } from '~/shared/records/RecordView'
import { BackToList } from '~/shared/ui/BackToList'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { SaveBar } from '~/shared/ui/SaveBar'
import { Select } from '~/shared/ui/Select'
import { Skeleton } from '~/shared/ui/Skeleton'
import { TagInput } from '~/shared/ui/TagInput'
import { TextField } from '~/shared/ui/TextField'
import { templateAddress, templateCategories, templateList } from './templates'
import { templateFoldersQuery, templateQuery, type MailTemplate } from './templatesData'
import { useTemplateActions } from './useTemplateActions'

/**
 * Loaded only when a form is drawn, so the editor's code does not weigh on other screens. Until it
 * arrives, the Suspense around it shows a skeleton.
 */
const TextEditor = lazyPart(() => import('~/shared/writing/TextEditor').then((file) => file.TextEditor))

export function TemplateScreen() {
  const { t } = useTranslation('mailTemplates')
  const { id = '' } = useParams()
  // The form is keyed by the template's id, so moving to another template starts it anew. Without
  // that, the draft and the id kept in its state would carry over from the one before.
  return (
    <RecordView
      query={useQuery(templateQuery(useWorkspaceId(), id))}
      failed={t('oneFailed', 'This template could not be loaded')}
      missing={t('missing', 'This template no longer exists, or you do not have access')}
      list={templateList}
    >
      {(template) => <TemplateForm key={template.id} template={template} />}
    </RecordView>
  )
}

/**
 * Without a template the form is in its creating mode. Those below the contribute level are sent
 * to the list instead.
 */
export const NewTemplateScreen = () => (
  <RequireModule module="marketing" minLevel="contribute" fallback={templateList.href}>
    <TemplateForm />
  </RequireModule>
)

/**
 * Gives every field a value, so the inputs never switch between empty and controlled. A new
 * template starts in the category "general" and in no folder.
 */
const fieldsOf = (template?: MailTemplate) => ({
  name: template?.name ?? '',
  subject_template: template?.subject_template ?? '',
  body_template_html: template?.body_template_html ?? '',
  category: template?.category ?? 'general',
  tags: template?.tags ?? [],
  folder_id: template?.folder_id ?? null,
})

function TemplateForm({ template }: { template?: MailTemplate }) {
  const { t } = useTranslation('mailTemplates')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const { canSend } = useMarketingRights()
  const actions = useTemplateActions()
  const editor = useRef<Editor>(null)
  // Fixed on the first render, so saving a new template again after a failure uses the same id.
  const [id] = useState(() => template?.id ?? crypto.randomUUID())
  /** Only what the person has changed: what colleagues write into the other fields stays. */
  const [draft, setDraft] = useState<Partial<ReturnType<typeof fieldsOf>>>()
  // Set by the first attempt to save, so that an untouched form does not complain about its
  // missing name.
  const [isTried, setTried] = useState(false)
  const { data: folders = [] } = useQuery(templateFoldersQuery(workspaceId))
  // The draft goes last and wins. Fields it does not name follow the loaded template, also after a
  // refresh.
  const fields = { ...fieldsOf(template), ...draft }
  // Merges into the latest draft, so changes to different fields in quick succession are all kept.
  const change = (changes: Partial<typeof fields>) => setDraft((before) => ({ ...before, ...changes }))
  const save = useMutation({
    mutationFn: async () => {
      const name = fields.name.trim()
      // The trimmed name is sent only if the name was changed. Adding it each time would overwrite
      // a colleague's new name with the one loaded here.
      if (template) await changeRow('hub_email_templates', id, { ...draft, ...(draft?.name !== undefined && { name }) })
      else await keepTemplate({ ...fields, name, id, workspace_id: workspaceId })
      // Hands back the very object that was saved, so it can be told apart from a draft changed in
      // the meantime.
      return draft
    },
    onSuccess: async (saved) => {
      // Awaited before the draft is dropped, as the form would otherwise show the old values for a
      // moment.
      await queryClient.invalidateQueries({ queryKey: [templatesKey] })
      // Every change makes a new object, so a different one means that someone typed during the
      // save. For a stored template that draft stays and the save bar with it. It still holds the
      // fields just saved, so the next save sends them once more.
      setDraft((now) => (template && now !== saved ? now : undefined))
      // The question about leaving has to be gone first.
      if (!template) setTimeout(() => void navigate(templateAddress(id), { replace: true }))
    },
    meta: { failureTitle: t('notSaved', 'The template could not be saved') },
  })
  // The menu with further actions needs a stored template and the right to send, so a new form has
  // none.
  return (
    <Page
      width="form"
      title={fields.name || t('new', 'New Template')}
      path={<BackToList href={templateList.href} />}
      actions={template && canSend && <MoreMenu entries={actions(template, () => void navigate(templateList.href))} />}
    >
      <div className="grid gap-4 pt-2 sm:grid-cols-2">
        <TextField
          label={t('marketing:name', 'Name')}
          required
          autoComplete="off"
          disabled={!canSend}
          value={fields.name}
          onChange={(name) => change({ name })}
          problem={isTried && !fields.name.trim() ? t('nameless', 'Enter a name') : undefined}
        />
        <Select
          label={t('categoryLabel', 'Category')}
          disabled={!canSend}
          options={templateCategories.map(({ value, label }) => ({ value, label: t(label.key, label.english) }))}
          value={fields.category}
          onChange={(category) => change({ category })}
        />
        <TagInput
          label={t('tags', 'Tags')}
          disabled={!canSend}
          value={fields.tags}
          onChange={(tags) => change({ tags })}
        />
        <Select
          label={t('folder', 'Folder')}
          disabled={!canSend}
          options={[
            { value: '', label: t('noFolder', 'None') },
            ...folders.map((folder) => ({ value: folder.id, label: folder.name })),
          ]}
          value={fields.folder_id ?? ''}
          onChange={(folder) => change({ folder_id: folder || null })}
        />
        <div className="sm:col-span-2">
          <TextField
            label={t('marketing:subject', 'Subject')}
            autoComplete="off"
            disabled={!canSend}
            value={fields.subject_template}
            onChange={(subject_template) => change({ subject_template })}
          />
        </div>
        <div className="min-w-0 sm:col-span-2">
          <div className="mb-1 flex min-h-6 flex-wrap items-center justify-between gap-x-2">
            <span className="text-sm font-medium">{t('marketing:message', 'Message')}</span>
            {canSend && (
              <span className="flex items-center">
                <AddPictureButton editor={editor} />
                <InsertFieldMenu
                  onInsert={(token) => void editor.current?.chain().focus().insertContent(token).run()}
                />
              </span>
            )}
          </div>
          <div className="min-h-64 rounded-md border border-input bg-card px-3 py-2 text-base focus-within:border-primary">
            <Suspense fallback={<Skeleton />}>
              <TextEditor
                label={t('marketing:message', 'Message')}
                isReadOnly={!canSend}
                storePicture={(file) => storeMailPicture(workspaceId, file)}
                value={fields.body_template_html}
                onChange={(body_template_html) => change({ body_template_html })}
                onEditor={(next) => {
                  // Shares the editor with the picture button and the field menu, which stand
                  // outside it. Until it has loaded the ref is null, and inserting a field then
                  // does nothing.
                  editor.current = next
                }}
              />
            </Suspense>
          </div>
        </div>
      </div>
      <SaveBar
        isChanged={draft !== undefined}
        loading={save.isPending}
        onDiscard={() => setDraft(undefined)}
        onSave={() => {
          // Set before the name is checked, so that a blank name shows its message although
          // nothing is sent.
          setTried(true)
          // A name of spaces alone counts as empty, in line with the trimming done on saving.
          if (fields.name.trim()) save.mutate()
        }}
      />
    </Page>
  )
}
