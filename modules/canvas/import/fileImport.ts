import { insertPages } from '~/modules/canvas/commands/pages'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { opensSource } from '~/modules/canvas/editor/permissions/pictureSources'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import { measureText } from '~/shared/drawing/elements/text/measureText'
import { importedPages, type ImportLoss, type ImportProblem } from '~/modules/exchange/services/importing/importedPages'
import { importProblemText, tellLoss } from '~/modules/exchange/services/importing/importProblems'
import type { ImportType } from '~/modules/exchange/services/importing/importTypes'
import { translations } from '~/packages/core/translations'
import { closeToast, showToast } from '~/shared/ui/showToast'
import { createPictureTray, finishPages, type StoreMedia } from './finishPages'
import { finishingProgress } from './finishingProgress'

export type ImportProgress = {
  name: string
  percent: number
  message: string
  /** Where the person can still think better of it. */
  stop?: () => void
}

/** More often nobody reads it. */
const pause = 150

/** The next try takes away what was said of the last one. */
const failureId = 'file-import'

/** The words for a file that could not be read. */
function tellProblem(kind: ImportType, name: string, problem: ImportProblem): void {
  const { t } = translations
  const titles: Partial<Record<ImportType, string>> = {
    pdf: t('editor:canvasStyleEditor.failedToImportPDF', 'Failed to import PDF'),
    pptx: t('editor:canvasStyleEditor.failedToImportPowerPoint', 'Failed to import PowerPoint'),
  }
  const title = titles[kind] ?? t('editor:import.failed', '{{name}} could not be imported', { name })
  showToast({ id: failureId, kind: 'error', title, text: importProblemText(problem) })
}

export type FileImport = {
  importing: Observable<ImportProgress | undefined>
  /** Adds the pages of a file behind the one that was open when it began: all of them as one step of undo, or none. */
  onImportFile: (kind: ImportType, file: File) => Promise<void>
}

export function createFileImport(
  design: OpenDesign,
  storeMedia: StoreMedia,
  openPage: (pageId: string) => void,
): FileImport {
  const importing = createObservable<ImportProgress | undefined>(undefined)

  async function read(kind: ImportType, file: File): Promise<ImportProblem | undefined> {
    const { name, type } = file
    const { pageId } = design.state.get()
    const stopping = new AbortController()
    let latest: ImportProgress | undefined
    let timer: ReturnType<typeof setTimeout> | undefined
    const show = () => {
      timer = undefined
      importing.set(latest)
    }
    const tell = (percent: number, message: string) => {
      latest = { name, percent, message, stop: () => stopping.abort() }
      if (importing.get()) timer ??= setTimeout(show, pause)
      else show()
    }
    const onPage = (number: number, count: number) =>
      tell(
        ((number - 1) / count) * 80,
        translations.t('projects:import.page', 'Reading page {{number}} of {{count}}', { number, count }),
      )
    onPage(1, 1)
    const tray = createPictureTray()
    let loss: ImportLoss | undefined
    try {
      const source = { name: name.replace(/\.[^.]+$/, ''), type, data: await file.arrayBuffer(), importType: kind }
      const found = await importedPages(source, {
        store: tray.hold,
        storeFont: tray.hold,
        onPage,
        onLoss: (found) => (loss = found),
        heightOf: measureText,
        signal: stopping.signal,
      })
      if (typeof found === 'string') return found
      const pages = await finishPages(found, tray.pictures, storeMedia, (progress) => {
        const { percent, message } = finishingProgress(progress)
        tell(percent, message)
      })
      if (stopping.signal.aborted) return undefined
      if (!pages) return 'not stored'
      design.commitInteraction()
      const [first] = pages
      const isAdded = design.run(insertPages(design.store.pages.get(), pageId, pages))
      if (first && isAdded) openPage(first.id)
      if (isAdded && loss) tellLoss(loss)
      return undefined
    } catch (error) {
      if (stopping.signal.aborted) return undefined
      throw error
    } finally {
      clearTimeout(timer)
      tray.empty()
    }
  }

  return {
    importing,
    async onImportFile(kind, file) {
      if (!opensSource(design, 'upload')) return
      if (importing.get()) return
      closeToast(failureId)
      const problem = await read(kind, file).catch((): ImportProblem => 'broken')
      importing.set(undefined)
      if (problem) tellProblem(kind, file.name, problem)
    },
  }
}
