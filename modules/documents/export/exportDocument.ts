import type { Editor } from '@tiptap/core'
import { writeText } from '~/modules/documents/body/writeText'
import { isLaidOut } from '~/modules/documents/pages/pageBreaks'
import type { Sheet } from '~/modules/documents/pages/sectionPages'
import { awaitPictures, layOutAgain } from '~/modules/documents/paper/layOutAgain'
import { acceptSuggestions } from '~/shared/writing/document/acceptSuggestions'
import { paintCovers } from '~/modules/documents/services/paintCovers'
import { copyOfText, paintDocument } from '~/modules/documents/paper/paintDocument'
import { refreshReferences } from '~/modules/documents/schema/references/keepCurrent'
import type { DocumentPageSettings } from '~/shared/writing/document/pageSettings'
import { documentFile, type TextForm } from '~/modules/exchange/services/writing/documentFile'
import type { TextComment } from '~/modules/exchange/services/writing/snapshot'
import { loadPictures } from '~/modules/exchange/services/writing/pictures'
import { keepShownColumns } from '~/modules/exchange/services/writing/tableWidths'
import { translations } from '~/packages/core/translations'
import { fileNameOf } from '~/shared/files/fileNameOf'
import type { SuggestionsLook } from './SuggestionsQuestion'

export type ExportForm = 'pdf' | 'docx' | TextForm

type Exported = {
  editor: Editor
  settings: DocumentPageSettings
  name: string
  /** What is said about it, for a word processor. */
  comments?: () => Promise<TextComment[]>
  /** How pages show open suggestions. */
  look?: SuggestionsLook
  signal?: AbortSignal
  onProgress?: (share: number) => void
}

export type ExportedFile = { file: Blob; name: string; /** Pictures that could not be loaded. */ missing: number }

/** The text on its pages, as it stands now: from the screen where it has pages there. */
async function drawnText({ editor, settings, look }: Exported): Promise<{ copy: HTMLElement; sheets: Sheet[] }> {
  const { enabled, isRunning, pages } = editor.storage.pageBreakSpacer
  const isAccepted = look === 'accepted'
  if (!isAccepted && enabled && !isRunning && isLaidOut(editor) && pages.get().sheets.length > 0) {
    await awaitPictures(editor)
    return { copy: copyOfText(editor), sheets: pages.get().sheets }
  }
  const html = writeText(editor.state.doc)
  const again = await layOutAgain(isAccepted ? acceptSuggestions(html) : html, settings)
  try {
    return { copy: copyOfText(again.editor), sheets: again.editor.storage.pageBreakSpacer.pages.get().sheets }
  } finally {
    again.close()
  }
}

async function exportPdf(exported: Exported): Promise<ExportedFile> {
  const { name, signal, onProgress } = exported
  const { copy, sheets } = await drawnText(exported)
  if (sheets[0]) await paintCovers(copy, sheets[0].pages)
  const share = (from: number, length: number) => (part: number) => onProgress?.(from + part * length)
  const loaded = await loadPictures(copy.querySelectorAll('img'), { signal, onLoaded: share(0, 0.2) })
  const pages = await paintDocument({ copy, sheets, name, signal, onProgress: share(0.2, 0.4) })
  const { writePdf } = await import('~/modules/exchange/services/pdf/writePdf')
  let written = 0
  async function* counted() {
    for await (const page of pages) {
      yield page
      share(0.6, 0.4)((written += 1) / sheets.length)
    }
  }
  const language = document.documentElement.lang
  const file = await writePdf({ title: name, language, pages: counted(), pictures: loaded.pictures })
  return { file, name: `${fileNameOf(name, 'document')}.pdf`, missing: loaded.missing }
}

async function exportDocx({ editor, settings, name, comments, signal, onProgress }: Exported): Promise<ExportedFile> {
  const { body } = new DOMParser().parseFromString(writeText(editor.state.doc), 'text/html')
  keepShownColumns(body, editor.view.dom)
  const { pictures, missing } = await loadPictures(body.querySelectorAll('img'), { signal, onLoaded: onProgress })
  const { writeDocx } = await import('~/modules/exchange/services/writing/writeDocx')
  const text = { title: name, language: translations.language, html: body.innerHTML, settings }
  const file = await writeDocx({ ...text, pictures, comments: await comments?.() })
  return { file, name: `${fileNameOf(name, 'document')}.docx`, missing }
}

/** The open document as a file. Nothing of it changes meanwhile, whatever is written. */
export async function exportDocument(form: ExportForm, exported: Exported): Promise<ExportedFile> {
  const { editor, settings, name: title } = exported
  refreshReferences(editor)
  if (form === 'pdf') return exportPdf(exported)
  if (form === 'docx') return exportDocx(exported)
  const html = writeText(editor.state.doc)
  const { language } = translations
  const { name, type, content, missing } = await documentFile({ title, html, settings, language }, form)
  return { file: new Blob([content], { type: `${type};charset=utf-8` }), name, missing }
}
