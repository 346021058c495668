import { useMutation, useQueryClient } from '@tanstack/react-query'
import { FileWarning } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { logFile } from '~/modules/create/services/logEditorAuditEvent'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { OpeningEditor } from '~/modules/create/services/access/OpeningEditor'
import { invalidateProjectQueries } from '~/modules/create/services/projectChanges'
import { projectWithoutRow } from '~/modules/create/services/access/storedProject'
import type { Design } from '~/shared/drawing/stored/design'
import { contentBucketOf } from '~/packages/core/documents/contentBucket'
import { backendClient } from '~/packages/db/backendClient'
import { readPendingImport, removePendingImport } from '~/packages/core/files/pendingImport'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Progress } from '~/shared/ui/Progress'
import { showToast } from '~/shared/ui/showToast'

type WordSource = { name: string; data: Blob }
type Props = {
  /** A document whose file was kept, and that nobody has opened yet. */
  kept?: { project: Design; file: string; onRead: () => void }
}

async function readKept(path: string, name: string): Promise<WordSource> {
  const { data, error } = await backendClient.storage.from(contentBucketOf('document')).download(path)
  if (!data) throw error ?? new Error('There is no such file')
  return { name, data }
}

/** Makes a document of a Word file, the one that was chosen last or one that was kept for it, and opens it. */
export function ImportedDocument({ kept }: Props) {
  const { t } = useTranslation('projects')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const [id] = useState(() => crypto.randomUUID())
  const [share, setShare] = useState(0)

  /** Why there is no document, if there is none. */
  async function read(): Promise<string | undefined> {
    const pending = kept ? undefined : await readPendingImport()
    if (!kept && pending?.importType !== 'docx') return t('import.nothing', 'There is no file to import.')
    const source = kept
      ? await readKept(kept.file, kept.project.name)
      : { name: pending?.name ?? '', data: new Blob(pending ? [pending.data] : []) }
    const [{ readWordFile }, { missingText, wordProblemText }, { storeWordText }] = await Promise.all([
      import('~/modules/exchange/services/word/readWord'),
      import('~/modules/exchange/services/word/wordProblems'),
      import('./storeWordText'),
    ])
    const text = await readWordFile(source.data, { onProgress: (part) => setShare(part / 2) })
    if (typeof text === 'string') return wordProblemText(text)
    const document =
      kept?.project ?? projectWithoutRow('document', id, workspaceId, source.name.replace(/\.[^.]+$/, ''))
    const lost = await storeWordText(text, document, (part) => setShare((1 + part) / 2))
    if (lost > 0) text.missing.set('picture', (text.missing.get('picture') ?? 0) + lost)
    if (!kept) {
      logFile('imported', { id, name: document.name, kind: 'document' }, 'docx')
      await removePendingImport()
    }
    invalidateProjectQueries(queryClient)
    if (kept) kept.onRead()
    else void navigate(`/create/document-editor?id=${id}`, { replace: true })
    const missing = missingText(text.missing)
    const title = t('import.done', '{{name}} was imported', { name: source.name })
    if (missing) showToast({ kind: 'info', title, text: missing, duration: 12_000 })
    return undefined
  }

  const { mutate, data: problem, isError } = useMutation({ mutationFn: read, meta: { tellsFailure: true } })
  const begin = useEffectEvent(() => mutate())
  useEffect(() => begin(), [])

  if (!problem && !isError) {
    return (
      <OpeningEditor>
        <output className="grid w-64 gap-3 text-center text-sm text-muted-foreground">
          {t('import.reading', 'Reading the document…')}
          <Progress label={t('import.progress', 'Import')} value={share} />
        </output>
      </OpeningEditor>
    )
  }
  return (
    <OpeningEditor>
      <EmptyState
        icon={FileWarning}
        title={t('import.failed', 'The file could not be imported')}
        text={problem ?? t('import.notSaved', 'It could not be saved. Try again in a moment.')}
        actions={
          <>
            <Button onClick={() => void navigate('/create')}>{t('import.other', 'Choose another file')}</Button>
            {isError && (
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
