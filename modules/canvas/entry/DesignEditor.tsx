import { type ReactNode, useDeferredValue, useMemo, useState } from 'react'
import { type HeldDesign, readEditedDesign } from '~/modules/canvas/opening/keptDesign'
import { OpeningEditor } from '~/modules/create/services/access/OpeningEditor'
import { panelsBeside } from '~/modules/create/services/access/OpeningFrame'
import { ProjectGate } from '~/modules/create/services/access/ProjectGate'
import { type Stored, useStoredProject } from '~/modules/create/services/access/storedProject'
import { collectPageStorageKeys } from '~/shared/drawing/media/elementStorageKeys'
import { withMediaAddresses } from '~/shared/drawing/media/withMediaAddresses'
import { framedPage } from '~/shared/drawing/page/framedPage'
import { WholePage } from '~/shared/drawing/page/WholePage'
import { metadataOf } from '~/shared/drawing/stored/design'
import { isOnCanvas } from '~/shared/editor/projects/projectKinds'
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
export function DesignEditor({ designId, begin }: { designId: string; begin?: () => Stored<HeldDesign> }) {
  useBlockBrowserZoom()
  const [begun] = useState(begin)
  const opened = useStoredProject(designId, 'design', readEditedDesign, begun !== undefined)
  // Once it was saved elsewhere, what began here is read anew like any other.
  const found = opened.data === undefined && begun ? { project: begun.project, stored: begun } : opened.data
  const stored = found?.stored
  const keys = useMemo(() => collectPageStorageKeys(stored?.pages ?? []), [stored])
  const { urls, loading } = useBatchSignedUrls(keys, 'assets', designId)
  const isOnlyFile = !!stored?.project.can_edit && !!metadataOf(stored.project.content ?? {}).pending_import
  if (stored && isOnlyFile) return <LateImport kept={{ design: stored.project, onDone: () => void opened.refetch() }} />
  const [first] = stored?.pages ?? []
  // All that lies on a large canvas takes longer to lay out than the tools to come.
  const isLarge = !!first?.isEndless && first.elements.length > 1000
  const firstPage = first && !isLarge ? framedPage(first) : undefined
  return (
    <ProjectGate id={designId} opened={opened} project={found && found.project} isReady={!loading} shows={isOnCanvas}>
      {(place) =>
        stored && (
          <DesignFirst
            opening={
              <OpeningEditor
                known={stored.project}
                panels={panelsBeside(stored.project)}
                page={firstPage && <WholePage page={firstPage} resolveStorageUrl={(key) => urls[key]} />}
              />
            }
          >
            <OpenedEditor
              key={`${designId} ${opened.dataUpdatedAt}`}
              design={stored.project}
              region={stored.region}
              isKept={stored.isKept}
              isNew={stored.isNew}
              pages={withMediaAddresses(stored.pages, urls)}
              {...place}
            />
          </DesignFirst>
        )
      }
    </ProjectGate>
  )
}
