import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useNewsletter } from '~/modules/newsletters/screen/newsletterEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { openPanel } from '~/shared/editor/frame/editorPanel'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { saveMailTemplate } from './ownTemplatesData'

type Props = { name: string; workspaceId: string; onClose: () => void }

/** Makes a template of the open newsletter, which itself stays as it is. */
export function SaveMailTemplate({ name, workspaceId, onClose }: Props) {
  const { t } = useTranslation('newsletter')
  const queryClient = useQueryClient()
  const mail = useNewsletter()
  const [id] = useState(() => crypto.randomUUID())
  const [isEmpty] = useState(() => mail.builder.get()?.getWrapper()?.components().length === 0)
  const form = useForm({ name }, (values) => ({
    name: !values.name.trim() && t('templates.needsName', 'The template needs a name'),
  }))
  const save = useMutation({
    mutationFn: () => saveMailTemplate({ id, workspaceId, name: form.values.name.trim(), newsletter: mail.read() }),
    onSuccess: () => {
      void queryClient.invalidateQueries({ queryKey: ['templates', workspaceId] })
      showToast({
        title: t('templates:savedSuccessfully', 'Template saved successfully'),
        action: { label: t('templates.show', 'Show templates'), onClick: () => openPanel('templates') },
      })
      onClose()
    },
    meta: { failureTitle: t('templates:notSaved', 'The template could not be saved') },
  })
  return (
    <Dialog
      size="sm"
      title={t('templates:saveAs', 'Save as template')}
      text={
        isEmpty
          ? t('templates.nothingToSave', 'There is nothing in this newsletter yet.')
          : t('templates.saveText', 'Your colleagues find it under Templates when they design a newsletter.')
      }
      onClose={onClose}
      action={{
        label: t('templates:save', 'Save template'),
        loading: save.isPending,
        disabled: isEmpty,
        onClick: () => form.check() && save.mutate(),
      }}
    >
      <TextField label={t('templates:name', 'Name')} maxLength={200} {...form.field('name')} />
    </Dialog>
  )
}
