import { type ReactNode, useDeferredValue, useMemo } from 'react'
import { readEditedDesign } from '~/modules/canvas/opening/keptDesign'
import { OpeningEditor } from '~/modules/create/services/access/OpeningEditor'
import { ProjectGate } from '~/modules/create/services/access/ProjectGate'
import { useStoredProject } from '~/modules/create/services/access/storedProject'
import { collectPageStorageKeys } from '~/shared/drawing/media/elementStorageKeys'
import { withMediaAddresses } from '~/shared/drawing/media/withMediaAddresses'
import { framedPage } from '~/shared/drawing/page/framedPage'
import { WholePage } from '~/shared/drawing/page/WholePage'
import { metadataOf } from '~/shared/drawing/stored/design'
import { isOnCanvas } from '~/modules/create/services/projectKinds'
import { useBlockBrowserZoom } from '~/modules/create/services/useBlockBrowserZoom'
import { askForFiles } from '~/packages/core/boot/askForFiles'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { LateImport } from './LateImport'

/** A page in the background is not drawn, and waits for nothing. */
const drawn = () =>
  new Promise<unknown>((done) => (document.hidden ? done(null) : requestAnimationFrame(() => setTimeout(done))))

/** Its tools. Asking for so many files takes a moment, so the design is seen before. */
const OpenedEditor = lazyWithRetry(async () => {
  await drawn()
  askForFiles(location.pathname, 'later')
  return (await import('~/modules/canvas/opening/OpenedEditor')).OpenedEditor
})

/** Shows what is opening until the editor can be drawn behind it. */
const DesignFirst = ({ opening, children }: { opening: ReactNode; children: ReactNode }) =>
  useDeferredValue(true, false) ? children : opening

/** A stored design in the editor, for looking only where the person may do no more. */
export function DesignEditor({ designId }: { designId: string }) {
  useBlockBrowserZoom()
  const opened = useStoredProject(designId, 'design', readEditedDesign)
  const stored = opened.data?.stored
  const keys = useMemo(() => collectPageStorageKeys(stored?.pages ?? []), [stored])
  const { urls, loading } = useBatchSignedUrls(keys, 'assets', designId)
  const isOnlyFile = !!stored?.project.can_edit && !!metadataOf(stored.project.content ?? {}).pending_import
  if (stored && isOnlyFile) return <LateImport kept={{ design: stored.project, onDone: () => void opened.refetch() }} />
  const [first] = stored?.pages ?? []
  // All that lies on a large canvas takes longer to lay out than the tools to come.
  const isLarge = !!first?.isEndless && first.elements.length > 1000
  const firstPage = first && !isLarge ? framedPage(first) : undefined
  return (
    <ProjectGate
      id={designId}
      opened={opened}
      project={opened.data && opened.data.project}
      isReady={!loading}
      shows={isOnCanvas}
    >
      {(place) =>
        stored && (
          <DesignFirst
            opening={
              <OpeningEditor
                known={stored.project}
                page={firstPage && <WholePage page={firstPage} resolveStorageUrl={(key) => urls[key]} />}
              />
            }
          >
            <OpenedEditor
              key={`${designId} ${opened.dataUpdatedAt}`}
              design={stored.project}
              region={stored.region}
              isKept={stored.isKept}
              pages={withMediaAddresses(stored.pages, urls)}
              {...place}
            />
          </DesignFirst>
        )
      }
    </ProjectGate>
  )
}
