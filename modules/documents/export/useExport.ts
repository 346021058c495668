import { FileCode2, FileText, FileType2, Hash, type LucideIcon, Text } from 'lucide-react'
import { useQueryClient } from '@tanstack/react-query'
import { logFile } from '~/modules/create/services/logEditorAuditEvent'
import { commentsQuery } from '~/modules/create/services/comments/commentsData'
import { textComments } from '~/modules/documents/comments/textComments'
import { whileUnderWay } from '~/packages/core/boot/workUnderWay'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { suggestionsIn } from '~/modules/documents/suggestions/suggestions'
import { tellMissing } from '~/modules/exchange/services/writing/tellMissing'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { showToast } from '~/shared/ui/showToast'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import type { SuggestionsLook } from './SuggestionsQuestion'
import type { ExportForm, ExportedFile } from './exportDocument'

/** Work on a file that goes on while somebody writes. */
export type Exporting = { title: string; share: number; stop: () => void }

/** What is asked before pages with open suggestions are drawn. */
export type Asking = { count: number; onAnswer: (look: SuggestionsLook | undefined) => void }

type Offered = { form: ExportForm; label: string; icon: LucideIcon; onSelect: () => void }

/** The forms in which the open document can leave, the one that was taken last first. */
export function useExport(): {
  forms: Offered[]
  /** Makes a file, and says how far it is; nothing where it was stopped or did not work. */
  make: (form: ExportForm, title: string) => Promise<ExportedFile | undefined>
  /** Puts the pages on paper, or shows them first. */
  print: (isShown: boolean) => Promise<void>
} {
  const { t } = useTranslation('editor')
  const { editor, project, isStored, settings, name, exporting, preview, asking } = useDocumentEditor()
  const queryClient = useQueryClient()
  const readComments = async () =>
    isStored.get() ? textComments(await queryClient.ensureQueryData(commentsQuery(project.id))) : []
  const [latest, setLatest] = usePersistedState<ExportForm>('document-export', 'pdf')

  async function askForLook(): Promise<SuggestionsLook | undefined> {
    const { length: count } = suggestionsIn(editor.state.doc)
    if (count === 0) return 'marked'
    return new Promise((resolve) => {
      const onAnswer = (look: SuggestionsLook | undefined) => {
        asking.set(undefined)
        resolve(look)
      }
      asking.set({ count, onAnswer })
    })
  }

  async function make(form: ExportForm, title: string): Promise<ExportedFile | undefined> {
    if (exporting.get()) return undefined
    const look = form === 'pdf' ? await askForLook() : 'marked'
    if (!look) return undefined
    const stopping = new AbortController()
    const tell = (share: number) => exporting.set({ title, share, stop: () => stopping.abort() })
    tell(0)
    try {
      const { exportDocument } = await import('./exportDocument')
      const exported = {
        editor,
        settings: settings.get(),
        name,
        look,
        comments: readComments,
        signal: stopping.signal,
        onProgress: tell,
      }
      const made = await whileUnderWay(() => exportDocument(form, exported))
      if (stopping.signal.aborted) return undefined
      tellMissing(made.missing)
      return made
    } catch (error) {
      if (stopping.signal.aborted) return undefined
      console.warn('[export]', error)
      const failed = t('export.notMade', '{{name}} could not be exported', { name })
      showToast({ kind: 'error', title: failed, text: t('export.tryAgain', 'Try again in a moment.') })
      return undefined
    } finally {
      exporting.set(undefined)
    }
  }

  async function save(form: ExportForm): Promise<void> {
    setLatest(form)
    const made = await make(form, t('export.exporting', 'Exporting {{name}}', { name }))
    if (!made) return
    await saveBlobToDevice(made.file, made.name)
    logFile('exported', { id: project.id, name, kind: 'document' }, form)
  }
  async function print(isShown: boolean): Promise<void> {
    const made = await make('pdf', t('export.preparing', 'Preparing the pages'))
    if (!made) return
    if (isShown) return preview.set(made.file)
    const { printFile } = await import('./PrintPreview')
    await printFile(made.file, name).catch((error) => {
      console.warn('[print]', error)
      showToast({ kind: 'error', title: t('export.notPrinted', 'The document could not be printed') })
    })
  }
  const forms: Omit<Offered, 'onSelect'>[] = [
    { form: 'pdf', label: t('header.pdfDocument', 'PDF Document (.pdf)'), icon: FileText },
    { form: 'docx', label: t('header.wordDocument', 'Word Document (.docx)'), icon: FileType2 },
    { form: 'html', label: t('header.htmlFile', 'HTML (.html)'), icon: FileCode2 },
    { form: 'markdown', label: t('header.markdownFile', 'Markdown (.md)'), icon: Hash },
    { form: 'text', label: t('header.plainText', 'Plain Text (.txt)'), icon: Text },
  ]
  const ordered = forms.toSorted((one, other) => Number(other.form === latest) - Number(one.form === latest))
  return { make, print, forms: ordered.map((one) => ({ ...one, onSelect: () => void save(one.form) })) }
}
