import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { beginIn } from '~/shared/editor/projects/folderToBeginIn'
import { storeImportFile } from '~/packages/core/files/pendingImport'
import { showToast } from '~/shared/ui/showToast'
import { type ImportType, importTypeOf, isSheetFile } from './importTypes'

type Options = {
  /** Where the project lands. */
  folder?: string
  /** Once the file is on its way. */
  onTaken?: () => void
  /** It becomes a template, whatever its kind, in the collection of this id. */
  isTemplate?: boolean
  collection?: string
  /** Shows where the link to a Figma file is pasted. */
  onFigma?: () => void
}

/** Where the editor reads what waits in the browser. */
export const importAddress = (editor: string, { folder, isTemplate, collection }: Options): string =>
  beginIn(
    `/create/${editor}?mode=import${isTemplate ? '&as=template' : ''}${collection ? `&collection=${collection}` : ''}`,
    folder,
  )

/** Hands a file of another program to the editor. What cannot be taken is told, and the person stays where they are. */
export function useImportFile(options: Options = {}) {
  const { folder, onTaken, isTemplate = false, onFigma } = options
  const { t } = useTranslation('projects')
  const navigate = useNavigate()
  const { mutate, isPending } = useMutation({
    mutationFn: async (file: File) => {
      const importType = !isTemplate && isSheetFile(file) ? 'sheet' : importTypeOf(file)
      if (!importType || (isTemplate && importType === 'psd')) {
        const text = t(
          'import.kinds',
          'PDF, IDML, Word, presentations, spreadsheets, PSD, SVG, JSON and images can be imported.',
        )
        return showToast({
          kind: 'error',
          title: t('common:fileKindRefused', '{{name}} is another kind of file', { name: file.name }),
          text,
        })
      }
      // Told before anything is left.
      const refuse = (text: string) => {
        const title = t('editor:import.failed', '{{name}} could not be imported', { name: file.name })
        showToast({ kind: 'error', title, text })
      }
      if (file.size === 0) return refuse(t('import.empty', 'The file is empty.'))
      if (importType === 'fig') {
        showToast({ kind: 'info', title: (await import('./importProblems')).importProblemText(importType) })
        return onFigma ? onFigma() : navigate(beginIn('/create/projects?new=figma', folder))
      }
      if (importType === 'indd') return refuse((await import('./importProblems')).importProblemText(importType))
      if (importType === 'docx') {
        const [{ openWordFile }, { wordProblemText }] = await Promise.all([
          import('~/modules/exchange/services/word/readWord'),
          import('~/modules/exchange/services/word/wordProblems'),
        ])
        const opened = await openWordFile(file)
        if (typeof opened === 'string') return refuse(wordProblemText(opened))
      }
      const begun = t('import.importingFile', 'Importing {{name}}…', { name: file.name })
      showToast({ kind: 'info', title: begun, duration: 2000 })
      if (await storeImportFile(file, importType)) {
        onTaken?.()
        const own: Partial<Record<ImportType | 'sheet', string>> = {
          docx: 'document-editor',
          psd: 'photo-editor',
          sheet: 'sheet',
        }
        const editor = (!isTemplate && own[importType]) || 'editor'
        return navigate(importAddress(editor, options))
      }
      const title = t('import.importFailed', 'Failed to import file. Please try a smaller file.')
      return showToast({ kind: 'error', title })
    },
  })
  return { importFile: mutate, isImporting: isPending }
}
