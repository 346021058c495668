/*
 * Turns a document, sheet, website or mail into files and saves them to the device one by one. The
 * form and the kind choose which maker runs; each fetches its content and answers null when there
 * is none. Built pages also get their stored pictures embedded, which needs the session's token.
 * The caller learns from the final boolean whether there was anything to save.
 */
import { embeddedFile } from '~/modules/create/canvas/page/embeddedFiles'
import type { ProjectKind } from '~/modules/create/services/projectKinds'
import { backendClient } from '~/packages/db/backendClient'
import { fileNameOf } from '~/shared/files/fileNameOf'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { cleanHtml, cleanPageMarkup } from '~/shared/markup/cleanMarkup'
import { writeCsv } from '~/shared/records/csv'
import { documentContentToHtml, escapeHtml } from './documentContent'
import { documentPage, normalizePageSettings } from './documentPage'
import {
  type ContentRequest,
  type EmailContent,
  fetchEmailContent,
  fetchSheetContent,
  fetchWebsiteContent,
  resolveDownloadStorageKeys,
  type WebsiteContent,
} from './projectContent'
import { sheetRows } from './sheetRows'

/**
 * Within this module the name hides the browser's own File.
 */
type File = { name: string; type: string; content: string }
type Project = { id: string; name: string; kind: ProjectKind }

const webPage = (name: string, content: string): File => ({ name: `${name}.html`, type: 'text/html', content })

async function documentFile({ id, name }: Project, form: 'html' | 'text'): Promise<File | null> {
  const rows = backendClient.from('workspace_document_projects').select('content, page_settings').eq('id', id)
  // A row that isn't found gives null, while a failed query throws.
  const { data } = await rows.maybeSingle().throwOnError()
  if (!data) return null
  const { html, plainText } = documentContentToHtml(data.content)
  const fileName = fileNameOf(name, 'document')
  if (form === 'text') return { name: `${fileName}.txt`, type: 'text/plain', content: plainText }
  const settings = normalizePageSettings(Object(data.page_settings))
  return webPage(
    fileName,
    documentPage({ name, html: cleanHtml(html), language: document.documentElement.lang, settings }),
  )
}

type Asset = { src?: string; storageKey?: string }

/** The page with its pictures written into it: their addresses end after a while. */
async function withOwnFiles(markup: string, assets: unknown[], authToken: string): Promise<string> {
  const stored = assets.filter((asset): asset is Required<Asset> => {
    // Object turns null into an empty object, so a malformed entry is filtered out and doesn't
    // throw.
    const { src, storageKey } = Object(asset) as Asset
    return Boolean(src && storageKey)
  })
  // All keys are resolved in one request; the answer is looked up by storage key below.
  const addresses = await resolveDownloadStorageKeys(
    stored.map(({ storageKey }) => storageKey),
    authToken,
  )
  let written = markup
  for (const { src, storageKey } of stored) {
    const address = addresses[storageKey]
    // A picture that is gone stays out, and the page is still good.
    // oxlint-disable-next-line no-await-in-loop
    const file = address && (await embeddedFile(address).catch(() => undefined))
    // In an attribute an address stands escaped, in the styles it may stand raw: "p?a=1&b=2" can
    // occur as "p?a=1&amp;b=2". Hence both spellings are replaced.
    if (file) written = written.replaceAll(escapeHtml(src), file).replaceAll(src, file)
  }
  return written
}

async function builtPageFile({ name }: Project, content: WebsiteContent | EmailContent | null, authToken: string) {
  if (!content) return null
  const styles = content.css.replaceAll(/<\/style/gi, '')
  const page = `<!doctype html>
<html lang="${escapeHtml(document.documentElement.lang)}">
<head><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${escapeHtml(name)}</title>
<style>${styles}</style></head>
<body>${cleanPageMarkup(content.html)}</body>
</html>
`
  // Works on the finished page, so addresses in the styles are replaced as well as those in the
  // body. Markup is cleaned before the pictures go in.
  return webPage(fileNameOf(name, 'page'), await withOwnFiles(page, content.assets, authToken))
}

/**
 * No sheet content gives null, but content with an empty list of sheets still gives one CSV
 * without cells.
 */
async function sheetFiles({ name }: Project, request: ContentRequest): Promise<File[] | null> {
  const sheet = await fetchSheetContent(request)
  const sheets = sheet?.data?.sheets ?? []
  // A single sheet takes the project's name, as in "Budget.csv". With several, each adds its own:
  // "Budget, May.csv" and "Budget, June.csv".
  const title = fileNameOf(name, 'sheet')
  return (
    sheet &&
    (sheets.length > 0 ? sheets : [{ id: '', name: '', cells: {} }]).map((one) => ({
      name: `${sheets.length > 1 ? `${title}, ${fileNameOf(one.name, one.id)}` : title}.csv`,
      type: 'text/csv',
      content: writeCsv(sheetRows(one)),
    }))
  )
}

/** The kinds that are no designs, as files that other programs open. */
export async function downloadProject(project: Project, form: 'html' | 'text' | 'csv', workspaceId: string) {
  const { data } = await backendClient.auth.getSession()
  const authToken = data.session?.access_token ?? ''
  const request: ContentRequest = { workspaceId, projectId: project.id, authToken, authType: 'omnar-jwt' }
  // The csv form goes to the sheet maker whatever the kind is. The text form makes a difference
  // for documents only; websites and mail come as HTML. Each kind that is neither document nor
  // website is fetched as mail.
  const made =
    form === 'csv'
      ? await sheetFiles(project, request)
      : project.kind === 'document'
        ? await documentFile(project, form)
        : await builtPageFile(
            project,
            await (project.kind === 'website' ? fetchWebsiteContent(request) : fetchEmailContent(request)),
            authToken,
          )
  // Null becomes no files, one file a list of one, and a list stays as it is.
  const files = made === null ? [] : [made].flat()
  for (const { name, type, content } of files) {
    // oxlint-disable-next-line no-await-in-loop
    await saveBlobToDevice(new Blob([content], { type: `${type};charset=utf-8` }), name)
  }
  return files.length > 0
}
