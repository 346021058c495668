import { useMemo } from 'react'
import { OpenedEditor } from '~/modules/canvas/opening/OpenedEditor'
import { OpenProject, useSettledProject } from '~/modules/create/services/access/OpenProject'
import { collectPageStorageKeys } from '~/modules/create/services/media/elementStorageKeys'
import { withMediaAddresses } from '~/modules/create/services/media/withMediaAddresses'
import { isOnCanvas } from '~/modules/create/services/projectKinds'
import { useCanvasDesign } from '~/modules/create/services/store/useCanvasDesign'
import { useBlockBrowserZoom } from '~/modules/create/services/useBlockBrowserZoom'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'

/** A stored design in the editor, for looking only where the person may do no more. */
export function DesignEditor({ designId }: { designId: string }) {
  useBlockBrowserZoom()
  const opened = useCanvasDesign(useSettledProject(designId))
  const stored = opened.data
  const keys = useMemo(() => collectPageStorageKeys(stored?.pages ?? []), [stored])
  const { urls, loading } = useBatchSignedUrls(keys, 'assets', designId)
  return (
    <OpenProject id={designId} opened={opened} project={stored && stored.design} isReady={!loading} shows={isOnCanvas}>
      {(place) =>
        stored && (
          <OpenedEditor
            key={`${designId} ${opened.dataUpdatedAt}`}
            design={stored.design}
            region={stored.region}
            pages={withMediaAddresses(stored.pages, urls)}
            {...place}
          />
        )
      }
    </OpenProject>
  )
}
