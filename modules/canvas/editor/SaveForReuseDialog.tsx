/*
 * Asks for a name and tags and stores the selected elements as a block in the workspace's library.
 * The dialog holds only the id, the name and the tags; the elements are read from the design when
 * the person saves. Then the copy is brought to a common origin, pictured and stored, in that
 * order, and a success refreshes the list of saved blocks and closes the dialog.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { normalizeElementGroupOrigin } from '~/modules/canvas/blocks/normalizeElementGroupOrigin'
import { blockThumbnail } from '~/modules/canvas/blocks/blockThumbnail'
import { saveBanner } from '~/modules/canvas/blocks/savedBlocksData'
import { takeCopy } from '~/modules/canvas/commands/copyElements'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { TagInput } from '~/shared/ui/TagInput'
import { TextField } from '~/shared/ui/TextField'
import { useCanvasEditor } from './CanvasEditorContext'
import { layerName } from './panels/layerRows'

export function SaveForReuseDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('editor')
  const { design, effectiveWorkspaceId } = useCanvasEditor()
  const queryClient = useQueryClient()
  // Made once for each opening, so a second try after a failed save sends the same id.
  const [id] = useState(() => crypto.randomUUID())
  // Worked out only when the dialog opens, so a later change of the selection does not overwrite
  // what was typed. With nothing selected, the empty id is meant to find no element, and the name
  // begins empty.
  const [name, setName] = useState(() => {
    const first = design.store.find(design.state.get().selectedIds[0] ?? '')
    return first ? layerName(first) : ''
  })
  const [tags, setTags] = useState<string[]>([])
  const save = useMutation({
    mutationFn: async () => {
      // Read here and not while drawing, so the block holds the elements as they are at the moment
      // of saving.
      const { pageId, selectedIds } = design.state.get()
      const block = normalizeElementGroupOrigin(takeCopy(design.store, pageId, selectedIds))
      // The picture is needed for the record, so if making it fails, nothing is stored.
      const thumbnail_url = await blockThumbnail(block)
      // `block` is spread last: a field in it with the name of an earlier one would replace that
      // one.
      await saveBanner(effectiveWorkspaceId, { id, name: name.trim(), tags, thumbnail_url, ...block })
    },
    // Closing belongs to success alone. After a failure the dialog stays, with the name and tags
    // still in it.
    onSuccess: () => {
      void queryClient.invalidateQueries({ queryKey: ['saved-blocks', effectiveWorkspaceId] })
      showToast({
        title: t('canvasStyleEditor.savedForReuse', 'Saved for reuse'),
        text: t('canvasStyleEditor.savedForReuseText', '"{{name}}" added to your workspace library.', {
          name: name.trim(),
        }),
      })
      onClose()
    },
  })
  const label = t('reuse.save', 'Save')
  return (
    <Dialog
      size="sm"
      title={t('reuse.title', 'Save for reuse')}
      text={t('reuse.text', 'Everyone in the workspace can find it under Text › Blocks.')}
      onClose={onClose}
      action={{ label, onClick: () => save.mutate(), loading: save.isPending, disabled: !name.trim() }}
    >
      <div className="grid gap-4">
        <TextField label={t('reuse.name', 'Name')} value={name} onChange={setName} />
        <TagInput label={t('reuse.tags', 'Tags')} value={tags} onChange={setTags} />
      </div>
    </Dialog>
  )
}
