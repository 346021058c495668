import { appPages } from '~/packages/core/hosts/appPages'
import { directionOf } from '~/packages/core/languages/directionOf'
import { translations } from '~/packages/core/translations'
import { offerWorkspaceFonts } from '~/shared/fonts/workspaceFonts'
import { showToast } from '~/shared/ui/showToast'
import { hideLostPictures, paperOfPage } from './documentPage'
import { fitPages } from './fitPages'

/** A page waits so long for pictures and typefaces, then it is printed as it is. */
const patience = 8000

async function arrive(page: Document): Promise<void> {
  const sheets = [...page.styleSheets].length
  const pictures = [...page.images].map((picture) => picture.decode().catch(() => undefined))
  await Promise.all(pictures)
  // The rules that bring the typefaces may still be on their way.
  if (sheets > 0) await new Promise((resolve) => setTimeout(resolve, 150))
  await page.fonts.ready
}

/**
 * Opens a page of `documentPage` in a window of its own and prints it once everything is there. False where that
 * cannot be done, such as where the browser blocks the window, which the person is told. Call it while a click is handled.
 */
export async function printDocument(makePage: () => string | Promise<string>): Promise<boolean> {
  if (appPages.print) return appPages.print(makePage)
  const opened = window.open('', '_blank')
  if (!opened) {
    showToast({
      kind: 'error',
      title: translations.t('sales:print.blocked', 'The print window was blocked'),
      text: translations.t('sales:print.allow', 'Allow pop-ups for this site, then print again'),
    })
    return false
  }
  try {
    const [{ cleanDocument }, html] = await Promise.all([import('./cleanDocument'), makePage()])
    const page = opened.document
    const { title, language, head, body } = cleanDocument(html)
    // An empty window follows the rules of very old pages, by which tables lose their colour.
    page.write('<!doctype html>')
    page.close()
    page.documentElement.lang = language
    page.documentElement.dir = directionOf(language)
    page.head.innerHTML = head
    page.body.replaceWith(page.adoptNode(body))
    page.title = title
    hideLostPictures(page)
    await offerWorkspaceFonts(page)
    await Promise.race([arrive(page), new Promise((resolve) => setTimeout(resolve, patience))])
    fitPages(page, paperOfPage(html))
    opened.focus()
    opened.print()
    return true
  } catch {
    opened.close()
    showToast({
      kind: 'error',
      title: translations.t('sales:print.failed', 'This could not be printed'),
      text: translations.t('sales:print.tryAgain', 'Check your connection, then try again'),
    })
    return false
  }
}
