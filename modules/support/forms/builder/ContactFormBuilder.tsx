import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import {
  CopyPlus,
  History,
  Inbox,
  ListPlus,
  MailCheck,
  Palette,
  Pencil,
  Play,
  Send,
  Share2,
  Trash2,
  Unlink,
} from 'lucide-react'
import { useState } from 'react'
import { useNavigate, useParams } from 'react-router'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { text } from '~/packages/core/text'
import { backendClient } from '~/packages/db/backendClient'
import { EditorFrame } from '~/shared/editor/frame/EditorFrame'
import { editorPanel } from '~/shared/editor/frame/editorPanel'
import { usePanelInAddress } from '~/shared/editor/frame/usePanelInAddress'
import { useObservable } from '~/shared/editor/observable'
import { useSavedId } from '~/shared/editor/saving/lastSaves'
import { useRecordSaving } from '~/shared/editor/saving/useRecordSaving'
import { RecordView } from '~/shared/records/RecordView'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import {
  formAddress,
  formsAddress,
  formStateOf,
  isSameContent,
  publicFormAddress,
  type ContactForm,
} from '~/modules/support/forms/forms'
import { formQuery, useContactFormVersions, useFormChanges } from '~/modules/support/forms/formsData'
import { formList } from '~/modules/support/forms/formList'
import { FormFieldInspector } from './FieldInspector'
import { FormEditorContext, openFormEditor, type FormEditor } from './formEditor'
import { FormInspector } from './FormInspector'
import { FormStage, FormTrial } from './FormStage'
import { SubmissionView } from './SubmissionView'

const FormVersionsSheet = promptPart(() => import('./VersionsSheet').then((file) => file.FormVersionsSheet))

const panels = [
  editorPanel({
    id: 'fields',
    order: 10,
    icon: ListPlus,
    label: text('forms:fields', 'Fields'),
    load: () => import('./FieldsPanel').then((file) => file.FieldsPanel),
  }),
  editorPanel({
    id: 'style',
    order: 20,
    icon: Palette,
    label: text('forms:styleTab', 'Style'),
    load: () => import('./StylePanel').then((file) => file.FormStylePanel),
  }),
  editorPanel({
    id: 'after',
    order: 30,
    icon: MailCheck,
    label: text('forms:after', 'After sending'),
    load: () => import('./AfterPanel').then((file) => file.AfterPanel),
  }),
  editorPanel({
    id: 'share',
    order: 40,
    icon: Share2,
    label: text('forms:share', 'Share'),
    load: () => import('./SharePanel').then((file) => file.FormSharePanel),
  }),
  editorPanel({
    id: 'submissions',
    order: 50,
    icon: Inbox,
    label: text('forms:submissions', 'Answers'),
    forViewers: true,
    load: () => import('./SubmissionsPanel').then((file) => file.SubmissionsPanel),
  }),
]

/** Where a form is put together, published, and its answers are read. */
export function ContactFormBuilder() {
  const { t } = useTranslation('forms')
  const { id = '' } = useParams()
  const form = useQuery(formQuery(useSavedId(id)))
  const [round, setRound] = useState(0)
  return (
    <RecordView
      query={form}
      isEdited
      failed={t('oneFailed', 'This form could not be loaded')}
      missing={t('missing', 'This form no longer exists, or you do not have access')}
      list={formList}
    >
      {(found) => (
        <Builder
          key={`${found.id} ${round}`}
          form={found}
          onReload={() => void form.refetch().then(() => setRound(round + 1))}
        />
      )}
    </RecordView>
  )
}

const lists = ['contact-forms']

/** Whether visitors see something else than what stands here. */
function useUnpublished(editor: FormEditor, form: ContactForm): boolean {
  const content = useObservable(editor.content)
  const { data: versions } = useContactFormVersions(form.id)
  const shown = versions?.find(({ version_number }) => version_number === form.published_version)
  return formStateOf(form) !== 'published' || (shown !== undefined && !isSameContent(content, shown))
}

function Builder({ form, onReload }: { form: ContactForm; onReload: () => void }) {
  const { t } = useTranslation('forms')
  const canEdit = useModuleAccess().canAccess('support', 'contribute')
  const [editor] = useState(() => openFormEditor(form))
  const { name, fields } = useObservable(editor.content)
  const isOutdated = useObservable(editor.isOutdated)
  const selectedId = useObservable(editor.selected)
  const selected = fields.find(({ id }) => id === selectedId)
  const hasRoom = useMatchMedia('(min-width: 1024px)')
  const [panel, setPanel] = usePanelInAddress(canEdit ? (hasRoom ? 'fields' : undefined) : 'submissions')
  const [isTrying, setTrying] = useState(false)
  const [hasVersions, setVersions] = useState(false)
  const isWide = useMatchMedia('(min-width: 48rem)')
  const isReading = panel === 'submissions'
  const isSettingFields = !panels.some(({ id }) => id === panel && id !== 'fields')
  const menu = useFormMenu(form, editor, () => setVersions(true))
  const publish = usePublishing(editor)
  const isUnpublished = useUnpublished(editor, form)
  usePageTitle(name)
  useRecordSaving(editor, lists)
  const tryIt = isTrying ? t('edit', 'Edit') : t('tryIt', 'Try it')
  const canChange = canEdit && !isOutdated
  return (
    <FormEditorContext value={editor}>
      <EditorFrame
        name={name || t('untitled', 'Untitled form')}
        nameEntries={canEdit ? menu : []}
        backHref={formsAddress}
        backLabel={t('backToList', 'Back to the forms')}
        saving={canChange ? editor : undefined}
        history={editor.history}
        panels={panels}
        panel={panel}
        onPanel={setPanel}
        keys={[{ keys: 'Escape', run: () => editor.selected.set(undefined) }]}
        banner={isOutdated && <OutdatedForm onReload={onReload} />}
        inspector={
          canChange &&
          !isReading &&
          !isTrying &&
          (selected ? <FormFieldInspector field={selected} /> : <FormInspector />)
        }
        actions={
          canChange && (
            <>
              {!isReading &&
                (isWide ? (
                  <Button icon={isTrying ? Pencil : Play} onClick={() => setTrying(!isTrying)}>
                    {tryIt}
                  </Button>
                ) : (
                  <IconButton icon={isTrying ? Pencil : Play} label={tryIt} onClick={() => setTrying(!isTrying)} />
                ))}
              <Button
                variant="primary"
                icon={Send}
                loading={publish.isPending}
                disabled={!isUnpublished || fields.length === 0}
                onClick={() => publish.mutate()}
              >
                {isUnpublished ? t('publish', 'Publish') : t('published', 'Published')}
              </Button>
            </>
          )
        }
      >
        <div
          className={classes(
            'min-w-0 flex-1 overflow-y-auto px-4 py-6 md:px-8',
            isReading ? 'bg-muted' : 'contact-form-page',
          )}
        >
          {isReading ? (
            <SubmissionView />
          ) : (
            <div className="mx-auto max-w-form">
              {isTrying ? <FormTrial /> : <FormStage onChoose={() => isSettingFields || setPanel('fields')} />}
            </div>
          )}
        </div>
      </EditorFrame>
      {hasVersions && <FormVersionsSheet onClose={() => setVersions(false)} />}
    </FormEditorContext>
  )
}

/** Stores what is written, and shows it to visitors. */
function usePublishing(editor: FormEditor) {
  const { t } = useTranslation('forms')
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: async () => {
      if ((await editor.saveDocument('manual')) !== true) throw new Error(t('notSaved', 'The form could not be saved'))
      const { data } = await backendClient.rpc('publish_contact_form', { p_id: editor.id }).throwOnError()
      editor.goOnFrom(data.updated_at)
      return data
    },
    onSuccess: async ({ slug }) => {
      await Promise.all(
        ['contact-forms', 'contact-form-versions'].map((name) => queryClient.invalidateQueries({ queryKey: [name] })),
      )
      const open = () => void window.open(publicFormAddress(slug), '_blank', 'noreferrer')
      showToast({
        title: t('isPublished', 'Form published'),
        action: { label: t('open', 'Open the form'), onClick: open },
      })
    },
    meta: { failureTitle: t('notPublished', 'The form could not be published') },
  })
}

/** What can be done with the form as a whole. */
function useFormMenu(form: ContactForm, editor: FormEditor, showVersions: () => void): MenuEntry[] {
  const { t } = useTranslation('forms')
  const navigate = useNavigate()
  const { duplicateForm, closeForm, deleteForm } = useFormChanges()
  const duplicate = async () => {
    // The copy holds what was typed a moment ago, too.
    await editor.saveDocument('manual')
    const { data } = await backendClient.from('hub_contact_forms').select().eq('id', form.id).single().throwOnError()
    const copy = await duplicateForm.mutateAsync(data)
    void navigate(formAddress(copy.id))
  }
  const remove = async () => {
    const isSure = await askToConfirm({
      title: t('deleteTitle', 'Delete {{name}}?', { name: form.name }),
      text: t('deleteText', 'Its page closes, also on other websites. It waits in trash for 30 days.'),
      action: t('common:delete', 'Delete'),
    })
    if (isSure) deleteForm.mutate(form.id, { onSuccess: () => void navigate(formsAddress) })
  }
  const close = () => closeForm.mutate(form.id, { onSuccess: ({ updated_at }) => editor.goOnFrom(updated_at) })
  return [
    { label: t('versions', 'Versions'), icon: History, onSelect: showVersions },
    { label: t('duplicate', 'Duplicate'), icon: CopyPlus, onSelect: () => void duplicate() },
    formStateOf(form) === 'published' && { label: t('close', 'Take down'), icon: Unlink, onSelect: close },
    'line',
    { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void remove() },
  ]
}

function OutdatedForm({ onReload }: { onReload: () => void }) {
  const { t } = useTranslation('forms')
  return (
    <div
      role="alert"
      className="flex flex-wrap items-center gap-3 border-b bg-amber-soft px-4 py-2 text-sm text-amber-text"
    >
      <span className="flex-1">
        {t('isNewer', 'This form was changed in another window. Load it to go on from there.')}
      </span>
      <Button size="sm" onClick={onReload}>
        {t('load', 'Load')}
      </Button>
    </div>
  )
}
