import { translations } from '~/packages/core/translations'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { showToast } from '~/shared/ui/showToast'
import { idsBelow } from '~/modules/knowledge/wiki/page/blockTree'
import type { OpenPage } from '~/modules/knowledge/wiki/page/openPage'
import { type PageBlock, pageToMarkdown, pageToText } from './pageText'

/** The blocks of an open page for a file, in which a database stands as the table that its first view shows. */
async function blocksForFile(page: OpenPage): Promise<PageBlock[]> {
  const fill = async (blocks: PageBlock[]): Promise<PageBlock[]> =>
    Promise.all(
      blocks.map(async ({ block_type, content, children }) => {
        const { database_id: id } = content
        const table = id
          ? await import('~/modules/knowledge/databases/databaseAsTable').then((file) => file.databaseAsTable(id))
          : undefined
        return { block_type, content: { ...content, ...table }, children: await fill(children) }
      }),
    )
  return fill(blocksOf(page))
}

/** The blocks of an open page, each with those below it. */
export function blocksOf({ tree }: Pick<OpenPage, 'tree'>, parentId: string | null = null): PageBlock[] {
  return idsBelow(tree, parentId).flatMap((id) => {
    const block = tree.blocks.get(id)
    return block ? [{ block_type: block.block_type, content: block.content, children: blocksOf({ tree }, id) }] : []
  })
}

const titleOf = (page: OpenPage) => page.title.get() || translations.t('kb:wiki.untitled', 'Untitled')
/** Some signs can't stand in the name of a file. */
const fileName = (title: string) => title.replaceAll(/[\\/:*?"<>|]/g, '-')

async function saveText(title: string, text: string, ending: string, type: string): Promise<void> {
  await saveBlobToDevice(new Blob([text], { type }), `${fileName(title)}.${ending}`)
}

export async function exportPageMarkdown(page: OpenPage): Promise<void> {
  const { t } = translations
  try {
    const title = titleOf(page)
    await saveText(title, pageToMarkdown(title, await blocksForFile(page)), 'md', 'text/markdown')
    showToast({ title: t('kb:i18n.exportedAsMarkdown', 'Exported as Markdown') })
  } catch (error) {
    console.error('Markdown export error:', error)
    showToast({ kind: 'error', title: t('kb:i18n.failedToExportMarkdown', 'Failed to export Markdown') })
  }
}

export async function exportPageText(page: OpenPage): Promise<void> {
  const { t } = translations
  try {
    const title = titleOf(page)
    await saveText(title, pageToText(title, await blocksForFile(page)), 'txt', 'text/plain')
    showToast({ title: t('kb:i18n.exportedAsText', 'Exported as Text') })
  } catch (error) {
    console.error('Text export error:', error)
    showToast({ kind: 'error', title: t('kb:i18n.failedToExportText', 'Failed to export Text') })
  }
}

export async function exportPagePdf(page: OpenPage): Promise<void> {
  const { t } = translations
  showToast({ kind: 'info', id: 'pdf-export', title: t('kb:i18n.generatingPdf', 'Generating PDF...') })
  try {
    const { writePagePdf } = await import('./writePagePdf')
    const title = titleOf(page)
    const bytes = await writePagePdf(title, await blocksForFile(page))
    await saveBlobToDevice(new Blob([Uint8Array.from(bytes)], { type: 'application/pdf' }), `${fileName(title)}.pdf`)
    showToast({ id: 'pdf-export', title: t('kb:i18n.exportedAsPdf', 'Exported as PDF') })
  } catch (error) {
    console.error('PDF export error:', error)
    showToast({ kind: 'error', id: 'pdf-export', title: t('kb:i18n.failedToExportPdf', 'Failed to export PDF') })
  }
}
