import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { drawPagePicture } from '~/shared/drawing/page/drawPagePicture'
import { persistThumbnailViaApi } from '~/shared/editor/thumbnails/storeThumbnail'
import { callFunction } from '~/packages/db/callFunction'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'

type Props = { editor: CanvasEditor; name: string; onClose: () => void }

/** Makes a template of the open design, which itself stays as it is. */
export function SaveAsTemplateDialog({ editor, name: designName, onClose }: Props) {
  const { t } = useTranslation('templates')
  const queryClient = useQueryClient()
  const [id] = useState(() => crypto.randomUUID())
  const [name, setName] = useState(designName)
  const { design, designId, effectiveWorkspaceId, saveDocument } = editor
  const save = useMutation({
    mutationFn: async () => {
      if ((await saveDocument('manual')) === false)
        throw new Error(t('editor:export.unsaved', 'The latest changes could not be saved'))
      await callFunction('save-template', { id, design_id: designId, name: name.trim() })
      // The picture of the design may be older than its last change.
      const [first] = design.store.pages.get()
      const picture = first && (await drawPagePicture(first).catch(() => undefined))
      if (picture) await persistThumbnailViaApi(id, picture, effectiveWorkspaceId)
    },
    onSuccess: () => {
      void queryClient.invalidateQueries({ queryKey: ['templates'] })
      showToast({
        title: t('savedSuccessfully', 'Template saved successfully'),
        action: {
          label: t('openTemplate', 'Open template'),
          // Beside the design, which stays open.
          onClick: () => window.open(`/create/editor?template=${id}`, `zorvex-${id}`),
        },
      })
      onClose()
    },
    meta: { failureTitle: t('notSaved', 'The template could not be saved') },
  })
  return (
    <Dialog
      size="sm"
      title={t('saveAs', 'Save as template')}
      text={t('saveAsText', 'Others can use it once you publish it.')}
      onClose={onClose}
      action={{
        label: t('save', 'Save template'),
        loading: save.isPending,
        disabled: !name.trim(),
        onClick: () => save.mutate(),
      }}
    >
      <TextField label={t('name', 'Name')} value={name} onChange={setName} />
    </Dialog>
  )
}
