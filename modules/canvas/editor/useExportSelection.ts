import { useMutation } from '@tanstack/react-query'
import { whileUnderWay } from '~/packages/core/boot/workUnderWay'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { takeCopy } from '~/modules/canvas/commands/copyElements'
import { fileNameOf } from '~/shared/files/fileNameOf'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { showToast } from '~/shared/ui/showToast'
import { useCanvasEditor } from './CanvasEditorContext'
import { useHandOut, useOffered } from './HandingOut'
import { layerName } from './panels/layerRows'

/** Saves the chosen elements on the device as a picture without a ground. */
export function useExportSelection() {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const { files: offersExport } = useOffered()
  const handOut = useHandOut()
  const { mutate, isPending } = useMutation({
    mutationFn: async () => {
      const { pageId, selectedIds } = design.state.get()
      design.commitInteraction()
      const { exportElements } = await import('~/modules/canvas/page/exportElements')
      const picture = await whileUnderWay(() => exportElements(takeCopy(design.store, pageId, selectedIds)))
      const [first = ''] = selectedIds
      const only = selectedIds.length === 1 ? design.store.find(first) : undefined
      const name = only ? layerName(only) : design.store.page(pageId)?.name
      await saveBlobToDevice(picture, `${fileNameOf(name ?? '', 'picture')}.png`)
    },
    meta: { tellsFailure: true },
    onError: ({ message }) =>
      showToast({ kind: 'error', title: t('export.failed', 'The image could not be made'), text: message }),
  })
  const onExportSelection = () => handOut('download', mutate)
  return { offersExport, onExportSelection, isExporting: isPending }
}
