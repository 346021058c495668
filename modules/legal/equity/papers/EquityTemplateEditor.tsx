import type { Editor } from '@tiptap/core'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Braces } from 'lucide-react'
import { useState } from 'react'
import { promptPart } from '~/packages/core/boot/promptPart'
import type { Letter } from '~/packages/core/languages/letterIn'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { textOf } from '~/packages/core/markup/textOf'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { useNameOptions } from '~/modules/legal/equity/useNameOptions'
import { paperTypes, placeholdersOf, standardPlaceholders } from './papers'
import { storeTemplate, type EquityDocumentTemplate } from './papersData'
import { usualPaper } from './usualPapers'

const TextEditor = promptPart(() => import('~/shared/writing/TextEditor').then((file) => file.TextEditor))

type Props = {
  entityId: string
  template?: EquityDocumentTemplate
  /** How the usual text speaks. */
  letter: Letter
  onClose: () => void
}

/** A text with gaps, from which papers are written. A new one begins with the usual text. */
export function EquityTemplateEditor({ entityId, template, letter, onClose }: Props) {
  const { t } = useTranslation('equity')
  const queryClient = useQueryClient()
  const workspace_id = useWorkspaceId()
  const { optionsOf } = useNameOptions()
  const [id] = useState(() => template?.id ?? crypto.randomUUID())
  const [editor, setEditor] = useState<Editor>()
  const form = useForm(
    {
      name: template?.name ?? '',
      description: template?.description ?? '',
      document_type: template?.document_type ?? 'esop_grant_agreement',
      jurisdiction: template?.jurisdiction ?? '',
      html_content: template?.html_content ?? usualPaper('esop_grant_agreement', letter),
    },
    ({ name, html_content }) => ({
      name: !name.trim() && t('i18n.pleaseEnterATemplateName', 'Please enter a template name'),
      html_content: !textOf(html_content) && t('i18n.templateContentCannotBeEmpty', 'Template content cannot be empty'),
    }),
  )
  const { values, field, change } = form
  const save = useMutation({
    mutationFn: () =>
      storeTemplate({
        ...values,
        id,
        workspace_id,
        entity_id: entityId,
        name: values.name.trim(),
        description: values.description.trim() || null,
        jurisdiction: values.jurisdiction.trim() || null,
        placeholders: placeholdersOf(values.html_content),
      }),
    onSuccess: onClose,
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['equity-document-templates'] }),
    meta: { failureTitle: t('paper.notSaved', 'The template could not be saved') },
  })
  const chooseType = (document_type: string) => {
    // Whoever has written nothing yet begins with the text of that kind.
    const isUntouched = Object.keys(paperTypes).some((type) => usualPaper(type, letter) === values.html_content)
    change({ document_type, ...(isUntouched && { html_content: usualPaper(document_type, letter) }) })
  }
  const { problem } = field('html_content')
  return (
    <Dialog
      size="lg"
      title={template ? t('paper.editTemplate', 'Edit Template') : t('paper.newTemplate', 'New Template')}
      onClose={onClose}
      action={{
        label: template ? t('common:saveChanges', 'Save changes') : t('paper.createTemplate', 'Create template'),
        loading: save.isPending,
        onClick: () => form.check() && save.mutate(),
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField required label={t('name', 'Name')} {...field('name')} />
        <Select
          label={t('paper.kind', 'Document')}
          options={optionsOf(paperTypes)}
          value={values.document_type}
          onChange={chooseType}
        />
        <TextField label={t('paper.description', 'Description')} {...field('description')} />
        <TextField label={t('paper.law', 'Law of')} {...field('jurisdiction')} />
        <div className="rounded-lg border sm:col-span-2">
          <div className="border-b p-1.5">
            <DropdownMenu
              trigger={
                <Button size="sm" variant="ghost" icon={Braces}>
                  {t('paper.gap', 'Insert a gap')}
                </Button>
              }
              entries={standardPlaceholders.map(({ key, label }) => ({
                label: t(label.key, label.english),
                onSelect: () => editor?.chain().focus().insertContent(key).run(),
              }))}
            />
          </div>
          <div className="min-h-64 px-6 py-4 text-base">
            <TextEditor
              label={t('paper.text', 'Text')}
              value={values.html_content}
              onChange={(html_content) => change({ html_content })}
              onEditor={setEditor}
            />
          </div>
        </div>
        {problem && (
          <p role="alert" className="text-xs text-red-text sm:col-span-2">
            {problem}
          </p>
        )}
      </div>
    </Dialog>
  )
}
