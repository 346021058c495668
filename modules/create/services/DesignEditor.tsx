import { useQuery } from '@tanstack/react-query'
import { FileX2 } from 'lucide-react'
import { useMemo } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { lastSaveOf } from '~/modules/create/canvas/opening/editingSession'
import { type EditorExtras, OpenedEditor } from '~/modules/create/canvas/opening/OpenedEditor'
import { OpeningEditor } from '~/modules/create/canvas/opening/OpeningEditor'
import { withMediaAddresses } from '~/modules/create/canvas/opening/withMediaAddresses'
import { collectPageStorageKeys } from '~/modules/create/designs/media/elementStorageKeys'
import { useCanvasDesign } from '~/modules/create/designs/store/useCanvasDesign'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'

/** A stored design in the editor, for looking only where the person may do no more. */
export function DesignEditor({ designId, ...extras }: EditorExtras & { designId: string }) {
  const { t } = useTranslation('editor')
  const navigate = useNavigate()
  const { canAccess, isLoading: isLoadingRights } = useModuleAccess()
  const lastSave = useQuery({
    queryKey: ['last-save', designId],
    queryFn: async () => (await lastSaveOf(designId)) ?? null,
    gcTime: 0,
    networkMode: 'always',
  })
  const opened = useCanvasDesign(lastSave.isPending ? '' : designId)
  const stored = opened.data
  const keys = useMemo(() => collectPageStorageKeys(stored?.pages ?? []), [stored])
  const { urls, loading: isLoadingMedia } = useBatchSignedUrls(keys)

  if (stored === null)
    return (
      <OpeningEditor>
        <EmptyState
          icon={FileX2}
          title={t('opening.gone', 'This design is not here')}
          text={t('opening.goneText', 'It was deleted, or it is not shared with you.')}
          actions={
            <Button variant="primary" onClick={() => void navigate('/create/projects')}>
              {t('opening.back', 'Back to projects')}
            </Button>
          }
        />
      </OpeningEditor>
    )
  if (opened.isError)
    return (
      <OpeningEditor>
        <ErrorState
          title={t('opening.failed', 'The design could not be opened')}
          text={t('opening.failedText', 'The connection to the server was lost.')}
          onRetry={() => void opened.refetch()}
        />
      </OpeningEditor>
    )
  if (!stored || isLoadingRights || isLoadingMedia) return <OpeningEditor />
  return (
    <OpenedEditor
      key={`${designId} ${opened.dataUpdatedAt}`}
      {...extras}
      design={stored.design}
      region={stored.region}
      pages={withMediaAddresses(stored.pages, urls)}
      isReadOnly={!canAccess('create', 'contribute')}
      onReload={() => void opened.refetch()}
    />
  )
}
