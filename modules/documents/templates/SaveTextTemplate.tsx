import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { parsePermissionPreset } from '~/packages/core/documents/permissionPreset'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { reasonOf } from '~/shared/notices/reasonOf'
import { type TemplateWords, TemplateWordsForm, writtenWords } from '~/shared/drawing/templates/TemplateWordsForm'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { closeToast, showToast } from '~/shared/ui/showToast'
import { LookRules } from './LookRules'

const refused = 'text-template-refused'
const free = parsePermissionPreset(undefined)

/** Makes a template of the open document, which itself stays as it is. */
export function SaveTextTemplate({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('editor')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const { project, name, session } = useDocumentEditor()
  const [id] = useState(() => crypto.randomUUID())
  const first: TemplateWords = { name, description: '', category: '', tags: [], publish: true }
  const [rules, setRules] = useState(free)
  const fields = useRef<HTMLDivElement>(null)
  const form = useForm(first, (values) => ({
    name: !values.name.trim() && t('i18n.templateNeedsAName', 'Template needs a name'),
  }))
  const save = useMutation({
    mutationFn: async () => {
      if ((await session.saveDocument('manual')) === false)
        throw new Error(t('export.unsaved', 'The latest changes could not be saved'))
      await callFunction('save-template', {
        id,
        design_id: project.id,
        ...writtenWords(form.values),
        restrictions: { preset: rules.preset, atoms: Object(rules.atoms) },
      })
      if (form.values.publish) await callFunction('save-template', { id, publish: true })
    },
    onSuccess: () => {
      closeToast(refused)
      void queryClient.invalidateQueries({ queryKey: ['templates'] })
      onClose()
      showToast({
        title: t('i18n.templateSaved', 'Template saved'),
        action: {
          label: t('saveAsTemplateDialog.openGallery', 'Open gallery'),
          onClick: () => void navigate(`/create/document-editor?id=${project.id}&templates=1&opened=${id}`),
        },
      })
    },
    onError: (error) => {
      console.error('[save as template]', error)
      showToast({
        id: refused,
        kind: 'error',
        title: t('i18n.failedToSaveTemplate', 'Failed to save template'),
        text: reasonOf(error),
      })
    },
    meta: { tellsFailure: true },
  })
  const submit = () => {
    if (!form.check()) {
      showToast({
        id: refused,
        kind: 'error',
        title: t('i18n.templateNeedsAName', 'Template needs a name'),
        text: t('saveAsTemplateDialog.fillInHighlightedFields', 'Fill in the highlighted fields and try again.'),
      })
      return fields.current?.querySelector('input')?.focus()
    }
    if (!project.workspace_id)
      return showToast({
        id: refused,
        kind: 'error',
        title: t('i18n.noWorkspaceSelected', 'No workspace selected'),
        text: t('saveAsTemplateDialog.switchToWorkspace', 'Switch to a workspace before saving the template.'),
      })
    return save.mutate()
  }
  return (
    <Dialog
      title={t('templates:saveAs', 'Save as template')}
      text={t('textTemplates.saveText', 'With everything that is in it now. Your document stays as it is.')}
      onClose={onClose}
      action={{ label: t('templates:save', 'Save template'), loading: save.isPending, onClick: submit }}
    >
      <div ref={fields}>
        <TemplateWordsForm form={form}>
          <LookRules value={rules} onChange={setRules} />
        </TemplateWordsForm>
      </div>
    </Dialog>
  )
}
