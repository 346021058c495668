import { useMutation, useQueryClient } from '@tanstack/react-query'
import { FileWarning } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useSearchParams } from 'react-router'
import { OpeningEditor } from '~/modules/create/services/access/OpeningEditor'
import { assetTracker } from '~/shared/drawing/media/assetTracker'
import { type UploadedMedia, uploadToAssetsBucket } from '~/shared/drawing/media/uploadMedia'
import { createDesignProject } from '~/modules/create/services/createDesignProject'
import { folderToBeginIn } from '~/modules/create/services/projects/folderToBeginIn'
import { trackStudioEvent } from '~/modules/create/services/projects/trackStudioEvent'
import { designAddress } from '~/modules/create/services/openProjectByType'
import { invalidateProjectQueries } from '~/modules/create/services/projectChanges'
import { readPendingImport, removePendingImport } from '~/packages/core/files/pendingImport'
import { inAppPath } from '~/packages/core/hosts/inAppPath'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Progress } from '~/shared/ui/Progress'
import { importedPages, type ImportLoss, type ImportProblem } from '~/modules/exchange/services/importing/importedPages'
import { importProblemText, tellLoss } from '~/modules/exchange/services/importing/importProblems'

/** Makes a design of the file that was chosen last, or of one in the library, and opens it. */
export function ImportedProject() {
  const { t } = useTranslation('projects')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const workspace_id = useWorkspaceId()
  const userId = useUserId()
  const [search] = useSearchParams()
  const [stopping] = useState(() => new AbortController())
  const [reading, setReading] = useState<{ number: number; count: number }>()

  async function read(): Promise<ImportProblem | 'nothing' | undefined> {
    const assetId = search.get('damAssetId')
    const pending = assetId
      ? await import('~/modules/files/services/readLibraryImport').then((file) => file.readLibraryImport(assetId))
      : await readPendingImport()
    if (!pending) return 'nothing'
    const name = pending.name.replace(/\.[^.]+$/, '')
    let loss: ImportLoss | undefined
    const pictures: (UploadedMedia & { name: string })[] = []
    const pages = await importedPages(
      { ...pending, name },
      {
        onPage: (number, count) => setReading({ number, count }),
        onLoss: (found) => (loss = found),
        signal: stopping.signal,
        store: async (picture) => {
          const stored = await uploadToAssetsBucket(picture, userId)
          if (stored) pictures.push({ ...stored, name: picture.name })
          return stored
        },
      },
    )
    if (typeof pages === 'string') return pages
    stopping.signal.throwIfAborted()
    const { width, height } = pages[0] ?? { width: 1, height: 1 }
    const product_mode = pending.importType === 'pptx' ? 'presentation' : undefined
    const size = { width, height }
    const designMetadata = { source_file: { type: pending.type, kind: pending.importType } }
    const row = { id: crypto.randomUUID(), workspace_id, folder_id: folderToBeginIn(), name, product_mode }
    const { id } = await createDesignProject({ ...row, pages, designMetadata, ...size })
    const method = pending.importType
    trackStudioEvent({ workspaceId: workspace_id, action: 'imported', projectIds: [id], metadata: { method } })
    // Colleagues see the pictures only once these are listed.
    await Promise.all(
      pictures.map((picture) => assetTracker({ ...picture, userId, workspaceId: workspace_id, designId: id })),
    )
    if (!assetId) await removePendingImport()
    if (loss) tellLoss(loss)
    invalidateProjectQueries(queryClient)
    const back = search.get('back')
    void navigate(designAddress(id) + (back ? `&back=${encodeURIComponent(back)}` : ''), { replace: true })
    return undefined
  }

  const { mutate, data: problem, isError } = useMutation({ mutationFn: read, meta: { tellsFailure: true } })
  const begin = useEffectEvent(() => mutate())
  const stop = () => {
    stopping.abort()
    void navigate(inAppPath(search.get('back') ?? '/create', location.origin), { replace: true })
  }
  useEffect(() => begin(), [])

  if (!problem && !isError) {
    return (
      <OpeningEditor>
        {reading && (
          <output className="grid w-64 gap-3 text-center text-sm text-muted-foreground">
            {t('import.page', 'Reading page {{number}} of {{count}}', reading)}
            <Progress label={t('import.progress', 'Import')} value={(reading.number - 1) / reading.count} />
            <Button variant="ghost" onClick={stop}>
              {t('common:cancel', 'Cancel')}
            </Button>
          </output>
        )}
      </OpeningEditor>
    )
  }
  return (
    <OpeningEditor>
      <EmptyState
        icon={FileWarning}
        title={t('import.failed', 'The file could not be imported')}
        text={
          problem === 'nothing'
            ? t('import.nothing', 'There is no file to import.')
            : importProblemText(problem ?? 'not stored')
        }
        actions={
          <>
            <Button onClick={() => void navigate('/create')}>{t('import.other', 'Choose another file')}</Button>
            {(isError || problem === 'not stored') && (
              <Button variant="primary" onClick={() => mutate()}>
                {t('common:tryAgain', 'Try again')}
              </Button>
            )}
          </>
        }
      />
    </OpeningEditor>
  )
}
