import { useQuery } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { lastSaveOf } from '~/shared/editor/saving/documentSession'
import { OpenedEditor } from '~/modules/canvas/opening/OpenedEditor'
import { OpeningEditor } from '~/modules/canvas/opening/OpeningEditor'
import { withMediaAddresses } from '~/modules/create/services/media/withMediaAddresses'
import { BinnedDesign } from '~/modules/create/services/access/BinnedDesign'
import { MissingDesign } from '~/modules/create/services/access/MissingDesign'
import { OtherEditor } from '~/modules/create/services/access/OtherEditor'
import { useWorkspaceOfDesign } from '~/modules/create/services/access/useWorkspaceOfDesign'
import { collectPageStorageKeys } from '~/modules/create/services/media/elementStorageKeys'
import { useKnownProject } from '~/modules/create/services/projects/useKnownProject'
import { useProjectMenu } from '~/modules/create/services/projects/useProjectMenu'
import { useCanvasDesign } from '~/modules/create/services/store/useCanvasDesign'
import { asProjectKind, isOnCanvas } from '~/modules/create/services/projectKinds'
import { useBlockBrowserZoom } from '~/modules/create/services/useBlockBrowserZoom'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ErrorState } from '~/shared/ui/ErrorState'

/** A stored design in the editor, for looking only where the person may do no more. */
export function DesignEditor({ designId }: { designId: string }) {
  const { t } = useTranslation('editor')
  const navigate = useNavigate()
  useBlockBrowserZoom()
  const { menuOf } = useProjectMenu({ onLeave: () => void navigate('/create/projects') })
  const workspaceId = useWorkspaceId()
  const known = useKnownProject(designId)
  const { canAccess, isLoading: isLoadingRights } = useModuleAccess()
  const [isOpen, setOpen] = useState(false)
  const lastSave = useQuery({
    queryKey: ['last-save', designId],
    queryFn: async () => (await lastSaveOf(designId)) ?? null,
    gcTime: 0,
    networkMode: 'always',
  })
  const opened = useCanvasDesign(lastSave.isPending ? '' : designId)
  const stored = opened.data
  const isWorkspaceOpen = useWorkspaceOfDesign(stored?.design.workspace_id)
  const keys = useMemo(() => collectPageStorageKeys(stored?.pages ?? []), [stored])
  const { urls, loading: isLoadingMedia } = useBatchSignedUrls(keys, 'assets', designId)

  if (stored === null || !designId)
    return (
      <OpeningEditor>
        <MissingDesign designId={designId} />
      </OpeningEditor>
    )
  // Without a connection it waits, and goes on by itself when there is one.
  if (opened.isError || (!stored && opened.fetchStatus === 'paused'))
    return (
      <OpeningEditor>
        <ErrorState
          title={t('opening.failed', 'The design could not be opened')}
          text={t('opening.failedText', 'The connection to the server was lost.')}
          onRetry={() => void opened.refetch()}
        />
      </OpeningEditor>
    )
  const isReady = isWorkspaceOpen && !isLoadingRights && !isLoadingMedia
  // What is asked for again later does not close a design in the middle of work.
  if (isReady && stored && !isOpen) setOpen(true)
  if (!stored || (!isOpen && !isReady)) return <OpeningEditor known={known} />
  const isMember = stored.design.workspace_id === workspaceId && canAccess('create', 'view')
  const canManage = isMember && canAccess('create', 'contribute')
  const reload = () => void opened.refetch()
  if (stored.design.trashed_at)
    return (
      <OpeningEditor>
        <BinnedDesign designId={designId} name={stored.design.name} canRestore={canManage} onRestored={reload} />
      </OpeningEditor>
    )
  const kind = asProjectKind(stored.design.kind)
  if (!isOnCanvas(kind))
    return (
      <OpeningEditor>
        <OtherEditor project={{ ...stored.design, kind }} />
      </OpeningEditor>
    )
  return (
    <OpenedEditor
      key={`${designId} ${opened.dataUpdatedAt}`}
      design={stored.design}
      backHref={isMember ? '/create/projects' : '/home'}
      nameEntries={isMember ? menuOf({ ...stored.design, kind }) : []}
      region={stored.region}
      pages={withMediaAddresses(stored.pages, urls)}
      isReadOnly={!stored.design.can_edit}
      isGuest={!canManage}
      onReload={reload}
    />
  )
}
