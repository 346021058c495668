import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { logFile } from '~/modules/create/services/logEditorAuditEvent'
import { createDesignProject } from '~/modules/create/services/createDesignProject'
import { designAddress, withBack } from '~/shared/editor/projects/openProjectByType'
import { invalidateProjectQueries, moveProjects } from '~/modules/create/services/projectChanges'
import { folderToBeginIn } from '~/shared/editor/projects/folderToBeginIn'
import { createTemplate } from '~/modules/create/services/templates/createTemplate'
import { importedPages, type ImportLoss, type ImportProblem } from '~/modules/exchange/services/importing/importedPages'
import { tellLoss } from '~/modules/exchange/services/importing/importProblems'
import { recordTenantAudit } from '~/packages/core/activity/auditLogs'
import { type PendingImport, readPendingImport, removePendingImport } from '~/packages/core/files/pendingImport'
import { inAppPath } from '~/packages/core/hosts/inAppPath'
import { useUserId } from '~/packages/core/identity/useUserId'
import { translations } from '~/packages/core/translations'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { Design } from '~/shared/drawing/stored/design'
import { deleteRow } from '~/shared/records/changeRow'
import { importedFiles } from './importedFiles'
import type { Reading } from './ImportProgress'
import { keepPagesOfFile, readWaitingFile } from './waitingFile'

type Made = { pending: PendingImport; name: string; pages: DesignPage[]; loss?: ImportLoss }
type Asked = { names: string[]; answer: (found: Map<string, File>) => void }

/** A design that is there already, and holds nothing but its file. */
export type KeptImport = { design: Design; onDone: () => void }

/** Reads the file that was chosen last, one of the library or that of a design, and makes a project or a template of it. */
export function useImportedProject(kept?: KeptImport) {
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const [search] = useSearchParams()
  const [stopping] = useState(() => new AbortController())
  const [id] = useState(() => kept?.design.id ?? crypto.randomUUID())
  const [reading, setReading] = useState<Reading>({})
  const [kind, setKind] = useState<string>()
  const [asked, setAsked] = useState<Asked>()
  /** What was read stays here, so that only storing it is tried again. */
  const made = useRef<Made>(undefined)
  const [files] = useState(() => importedFiles(userId))
  const assetId = search.get('damAssetId')
  const back = search.get('back')

  async function read(): Promise<Made | ImportProblem | 'nothing'> {
    const pending = kept
      ? await readWaitingFile(kept.design)
      : assetId
        ? await import('~/modules/files/services/readLibraryImport').then((file) => file.readLibraryImport(assetId))
        : await readPendingImport()
    if (!pending) return 'nothing'
    setKind(pending.importType)
    setReading({ isFetched: pending.importType === 'figma' })
    const name = pending.name.replace(/\.[^.]+$/, '') || translations.t('projects:untitledDesign', 'Untitled design')
    let loss: ImportLoss | undefined
    const { measureText } = await import('~/shared/drawing/elements/text/measureText')
    const pages = await importedPages(
      { ...pending, name },
      {
        signal: stopping.signal,
        heightOf: measureText,
        onPage: (number, count) => setReading((before) => ({ ...before, page: { number, count } })),
        onCount: (count) => setReading((before) => ({ ...before, count })),
        onRead: (page) => setReading((before) => (before.first ? before : { ...before, first: page })),
        onLoss: (found) => (loss = { ...loss, ...found }),
        findPictures: (names) =>
          new Promise((resolve) =>
            setAsked({
              names,
              answer: (found) => {
                setAsked(undefined)
                resolve(found)
              },
            }),
          ),
        store: files.store,
        storeFont: files.store,
      },
    )
    if (typeof pages === 'string') return pages
    stopping.signal.throwIfAborted()
    const { flowThreads } = await import('~/shared/drawing/settling/flowThreads')
    return { pending, name, pages: flowThreads([], pages), loss }
  }

  async function store({ pending, name, pages, loss }: Made): Promise<void> {
    const { width, height } = pages[0] ?? { width: 1, height: 1 }
    const method = pending.importType
    const designMetadata = { source_file: { type: pending.type, kind: method } }
    const isTemplate = search.get('as') === 'template'
    if (kept) {
      await keepPagesOfFile(kept.design, pending, pages)
    } else if (isTemplate) {
      const said = { category: search.get('collection') ?? undefined }
      await createTemplate({ id, name, workspaceId, pages, designMetadata, imported_from: method, said })
      if (method === 'idml') {
        const details = { method: 'import', provider: method, name }
        const made = { workspaceId, actorId: userId, entityType: 'template', entityId: id, details }
        void recordTenantAudit({ ...made, action: 'template_created' })
      }
    } else {
      const product_mode = method === 'pptx' ? 'presentation' : undefined
      const row = { id, workspace_id: workspaceId, folder_id: folderToBeginIn(), name, product_mode }
      await createDesignProject({ ...row, pages, designMetadata, width, height, begins: 'imported' })
      logFile('imported', { id, name }, method)
    }
    // Whoever closed the import while it was stored wants nothing of it.
    if (stopping.signal.aborted && !kept) {
      await (isTemplate ? deleteRow('design_templates', id) : moveProjects([id], 'delete'))
      return
    }
    await files.list({ workspaceId, designId: id })
    if (!assetId && !kept) await removePendingImport()
    if (loss) tellLoss(loss)
    invalidateProjectQueries(queryClient)
    const [first, second] = pages
    if (method === 'figma' && first && second) {
      const { beginOnBoard } = await import('~/modules/canvas/stage/board')
      beginOnBoard(id, first.id)
    }
    if (kept) return kept.onDone()
    if (isTemplate) void queryClient.invalidateQueries({ queryKey: ['templates'] })
    const address = isTemplate ? `/create/editor?template=${id}` : designAddress(id)
    return void navigate(withBack(address, back), { replace: true })
  }

  const { mutate, data, isError } = useMutation({
    mutationFn: async () => {
      const found = made.current ?? (await read())
      if (typeof found === 'string') return found
      made.current = found
      await store(found)
      return undefined
    },
    onError: (error) => console.warn('The file could not be imported:', error),
    meta: { tellsFailure: true },
  })
  const begin = useEffectEvent(() => mutate())
  useEffect(() => begin(), [])
  const stop = () => {
    stopping.abort()
    void navigate(
      inAppPath(back ?? (search.get('as') === 'template' ? '/create/templates' : '/create/projects'), location.origin),
      { replace: true },
    )
  }
  return { kind, reading, asked, problem: data, isError, retry: () => mutate(), stop }
}
