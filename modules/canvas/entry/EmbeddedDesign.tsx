import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { MemoryRouter } from 'react-router'
import { OpenedEditor } from '~/modules/canvas/opening/OpenedEditor'
import { withMediaAddresses } from '~/shared/drawing/media/withMediaAddresses'
import { frameBucket } from '~/packages/core/documents/frameFolder'
import { writeCachedSignedUrls } from '~/packages/core/files/signedUrls'
import { fileAddresses } from '~/shared/editor/store/externalAccess'
import { useCanvasDesign } from '~/modules/create/services/store/useCanvasDesign'
import { useBlockBrowserZoom } from '~/modules/create/services/useBlockBrowserZoom'
import { mayEditFromOutside } from '~/packages/core/rights/mayEditFromOutside'
import { ErrorState } from '~/shared/ui/ErrorState'
import { useEmbedAccess } from '~/modules/create/services/embed/EmbedAccess'
import { EmbedNotice } from '~/modules/create/services/embed/EmbedNotice'

/** The design of an access in the editor, without what belongs to the workspace around it. */
export function EmbeddedDesign() {
  const { t } = useTranslation('editor')
  const access = useEmbedAccess()
  const { accessToken, projectId, role, modulePermissions } = access
  const opened = useCanvasDesign(projectId, { externalAccess: access })
  const files = useQuery({
    queryKey: ['embed-files', accessToken],
    async queryFn() {
      const { urls, frames } = await fileAddresses(accessToken)
      await writeCachedSignedUrls(frames, frameBucket)
      return urls
    },
    staleTime: Infinity,
  })
  useBlockBrowserZoom()
  if (opened.isError || opened.data === null) {
    return (
      <EmbedNotice>
        <ErrorState
          title={t('opening.failed', 'The design could not be opened')}
          onRetry={() => void opened.refetch()}
        />
      </EmbedNotice>
    )
  }
  // Files that are asked for again after a failure do not close a design in the middle of work.
  if (!opened.data || !files.isFetched) return <main aria-busy className="h-dvh bg-stage" />
  const { design, pages, region } = opened.data
  return (
    // Parts of the editor lead elsewhere in the application; here there is nothing else.
    <MemoryRouter>
      <OpenedEditor
        key={opened.dataUpdatedAt}
        design={design}
        region={region}
        pages={withMediaAddresses(pages, files.data ?? {})}
        backHref={null}
        isReadOnly={!mayEditFromOutside({ role, module_permissions: modulePermissions })}
        isGuest
        accessToken={accessToken}
        onReload={() => void opened.refetch()}
      />
    </MemoryRouter>
  )
}
