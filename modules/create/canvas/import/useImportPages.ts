/*
 * Reads a chosen file into pages and inserts them into the open design through a mutation. While
 * it runs, the reading state carries the name and page count for a progress display, and it is
 * cleared however the run ends. The importer answers with either a list of pages or the name of a
 * problem, which becomes a toast.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { insertPages } from '~/modules/create/canvas/commands/pages'
import type { CanvasEditor } from '~/modules/create/canvas/editor/CanvasEditorContext'
import { importedPages, type ImportProblem, mostPages } from '~/modules/create/designs/importing/importedPages'
import { importTypeOf } from '~/modules/create/designs/importing/importTypes'
import { showToast } from '~/shared/ui/showToast'

export type Reading = { name: string; number: number; count: number }

/** Adds the pages of a file behind the one that is open: all of them as one step of undo, or none. */
export function useImportPages({ design, storeMedia, handleSelectPage }: CanvasEditor) {
  const { t } = useTranslation('editor')
  const [reading, setReading] = useState<Reading>()
  const why: Record<ImportProblem, string> = {
    locked: t('projects:import.locked', 'This PDF is locked with a password. Save it without one, then try again.'),
    broken: t('projects:import.broken', 'The file is damaged, or not what its name says.'),
    'too long': t('projects:import.tooLong', 'It has more than {{count}} pages. Import it in parts.', {
      count: mostPages,
    }),
    'not stored': t('projects:import.notStored', 'Its pictures could not be stored. Try again in a moment.'),
  }

  async function read(file: File): Promise<void> {
    const { name, type } = file
    // Only the last extension goes: "plan.v2.pdf" becomes "plan.v2".
    const plainName = name.replace(/\.[^.]+$/, '')
    setReading({ name, number: 1, count: 1 })
    const importType = importTypeOf(file) ?? ''
    const found = await importedPages(
      { name: plainName, type, data: await file.arrayBuffer(), importType },
      { store: storeMedia, onPage: (number, count) => setReading({ name, number, count }) },
    )
    // A string is the problem's key into the texts above; the design hasn't been touched yet.
    if (typeof found === 'string') {
      const titles: Record<string, string | undefined> = {
        pdf: t('canvasStyleEditor.failedToImportPDF', 'Failed to import PDF'),
        pptx: t('canvasStyleEditor.failedToImportPowerPoint', 'Failed to import PowerPoint'),
      }
      const title = titles[importType] ?? t('import.failed', '{{name}} could not be imported', { name })
      return showToast({ kind: 'error', title, text: why[found] })
    }
    const [first] = found
    // Ends what is under way, such as typing, so that it is finished before the pages go in. Pages
    // and the open page are read only now, after the wait, and so include edits made during the
    // import.
    design.commitInteraction()
    const isAdded = design.run(insertPages(design.store.pages.get(), design.state.get().pageId, found))
    if (first && isAdded) handleSelectPage(first.id)
    return undefined
  }

  // Runs after success and failure alike, so the progress can't stay behind.
  const { mutate, isPending } = useMutation({ mutationFn: read, onSettled: () => setReading(undefined) })
  // A second file is ignored while one is being read.
  return { importPages: (file: File) => !isPending && mutate(file), reading }
}
