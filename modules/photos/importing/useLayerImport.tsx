import { type ReactNode, Suspense, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { showToast } from '~/shared/ui/showToast'
import type { ImportedLayers } from './importedLayers'
import type { ImportTarget } from './LayerImportDialog'
import type { LayeredFile } from './openLayered'

const LayerImportDialog = lazyPart(() => import('./LayerImportDialog').then((file) => file.LayerImportDialog))

type Ends = {
  /** Where the pixels are kept: in the workspace of the photo, which guests change, too. */
  workspaceId: string
  hasPhoto: boolean
  onLayers: (name: string, imported: ImportedLayers, target: ImportTarget, at?: Point) => Promise<void> | void
  onPicture: (picture: File, target: ImportTarget, at?: Point) => Promise<void> | void
}

/** Takes files that may have layers, and asks about one after the other. */
export function useLayerImport({ workspaceId, hasPhoto, onLayers, onPicture }: Ends): {
  importFiles: (files: File[], at?: Point) => Promise<void>
  dialog: ReactNode
} {
  const { t } = useTranslation('photos')
  const [waiting, setWaiting] = useState<{ id: string; file: LayeredFile; at?: Point }[]>([])
  const [first] = waiting
  const importFiles = async (files: File[], at?: Point) => {
    const { importFailure, openLayered } = await import('./openLayered')
    for (const file of files) {
      try {
        const opened = await openLayered(file)
        setWaiting((before) => [...before, { id: crypto.randomUUID(), file: opened, at }])
      } catch (error) {
        const title = t('editor:import.failed', '{{name}} could not be imported', { name: file.name })
        showToast({ kind: 'error', title, text: importFailure(error) })
      }
    }
  }
  const dialog = first && (
    <Suspense>
      <LayerImportDialog
        key={first.id}
        file={first.file}
        workspaceId={workspaceId}
        hasPhoto={hasPhoto}
        onLayers={(name, imported, target) => onLayers(name, imported, target, first.at)}
        onPicture={(picture, target) => onPicture(picture, target, first.at)}
        onClose={() => setWaiting((before) => before.filter((one) => one !== first))}
      />
    </Suspense>
  )
  return { importFiles, dialog }
}
