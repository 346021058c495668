/*
 * Turns a text, Markdown or Word file into a document. Word files are handed to the general
 * importer. The others are fetched, decoded and turned into markup, from which a new project is
 * created and opened.
 */
import { decodeText } from '~/packages/core/files/decodeText'
import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { docsProjectService } from '~/shared/editor/projects/docsProjectService'
import { useOpenProjectByType } from '~/shared/editor/projects/openProjectByType'
import { useImportFile } from '~/modules/exchange/services/importing/useImportFile'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { fetchFile } from './downloads'
import { storedFile, type LibraryFile } from './libraryFile'

const isMarkdown = ({ name }: LibraryFile) => /\.(md|markdown)$/i.test(name)

const isWord = ({ name }: LibraryFile) => /\.docx$/i.test(name)

/** Texts, and files of Word. */
export const canBeDocument = (file: LibraryFile): boolean =>
  !file.web_edit_url &&
  (isMarkdown(file) || isWord(file) || /\.txt$/i.test(file.name) || storedFile(file).mimeType === 'text/plain')

async function markupOf(file: LibraryFile): Promise<string> {
  const text = decodeText(await (await fetchFile(file)).arrayBuffer())
  if (!isMarkdown(file)) {
    // Blank lines part the paragraphs, and single line breaks stay within one. Two lines, a blank
    // line and a third give two paragraphs, the first with a break inside.
    const paragraphs = text.trim().split(/\r?\n\s*\r?\n/)
    // Escaping comes before the breaks are put in, otherwise the br tags would be escaped as well.
    return paragraphs.map((words) => `<p>${escapeMarkup(words).replace(/\r?\n/g, '<br>')}</p>`).join('')
  }
  // Loaded only when a Markdown file is converted.
  const { markdownToHtml } = await import('~/shared/markup/markdownToHtml')
  return markdownToHtml(text)
}

/** Makes a document of a text and opens it. The file stays as it is. */
export function useOpenAsDocument() {
  const { t } = useTranslation('files')
  const open = useOpenProjectByType()
  const { importFile } = useImportFile()
  return useMutation({
    mutationFn: async (file: LibraryFile) => {
      if (isWord(file)) return importFile(new File([await fetchFile(file)], file.name))
      // Drops just the last ending of up to eight characters, so 'notes.v2.txt' becomes
      // 'notes.v2'.
      const name = file.name.replace(/\.\w{1,8}$/, '')
      const { id } = await docsProjectService.create({ id: crypto.randomUUID(), name, content: await markupOf(file) })
      return open(id, 'document')
    },
    meta: { failureTitle: t('notConverted', 'This file could not be converted to a document') },
  })
}
