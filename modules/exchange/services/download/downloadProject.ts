/*
 * Reads a project from the backend, turns it into text files and saves them on the device. The
 * kind of project picks the reader: sheets become CSV, documents the text form that was asked for,
 * and websites and emails one web page with its pictures inside. The readers share one shape of
 * file, so saving does not need to know where a file came from. An empty list means that nothing
 * was found, and the caller learns that as false.
 */
import { embeddedFile } from '~/shared/drawing/page/embeddedFiles'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import type { ProjectKind } from '~/modules/create/services/projectKinds'
import { backendClient } from '~/packages/db/backendClient'
import { fileNameOf } from '~/shared/files/fileNameOf'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { cleanPageMarkup } from '~/shared/markup/cleanMarkup'
import { writeCsv } from '~/shared/records/csv'
import { loadDocumentBody } from '~/modules/documents/services/documentBody'
import { documentContentToHtml } from '~/modules/documents/services/documentContent'
import { normalizePageSettings } from '~/modules/documents/services/pageSettings'
import {
  type ContentRequest,
  fetchEmailContent,
  fetchSheetContent,
  fetchWebsiteContent,
  resolveDownloadStorageKeys,
} from './projectContent'
import { documentFile, type TextForm } from '~/modules/exchange/services/writing/documentFile'
import { tellMissing } from '~/modules/exchange/services/writing/tellMissing'
import { sheetRows } from './sheetRows'
import type { ProjectForm } from '~/modules/create/services/projects/useProjectDownload'

/**
 * Hides the browser's own File in this module. The name has its ending already, and the charset is
 * added to the type when it is saved.
 */
type File = { name: string; type: string; content: string }
type Project = { id: string; name: string; kind: ProjectKind }

const webPage = (name: string, content: string): File => ({ name: `${name}.html`, type: 'text/html', content })

/** Each of these gives no files where there is nothing to read. */
async function documentFiles({ id, name }: Project, form: TextForm): Promise<File[]> {
  // No row gives null and so an empty list, while a failed query throws: the two must not look the
  // same to the caller.
  const { data } = await backendClient
    .from('workspace_document_projects')
    .select('content, content_storage_key, page_settings')
    .eq('id', id)
    .maybeSingle()
    .throwOnError()
  if (!data) return []
  const { html } = documentContentToHtml(await loadDocumentBody(data))
  const settings = normalizePageSettings(Object(data.page_settings))
  const language = document.documentElement.lang
  const file = await documentFile({ title: name, html, language, settings }, form)
  // The file is still given back when parts of it are missing; the user is only told.
  tellMissing(file.missing)
  return [file]
}

type Asset = { src?: string; storageKey?: string }

/** The page with its pictures written into it: their addresses end after a while. */
async function withOwnFiles(markup: string, assets: unknown[], authToken: string): Promise<string> {
  // The assets come untyped. Object() turns null into an empty object, so such entries drop out
  // instead of throwing, as do those without an address or a storage key.
  const stored = assets.filter((asset): asset is Required<Asset> => {
    const { src, storageKey } = Object(asset) as Asset
    return Boolean(src && storageKey)
  })
  // One request for all keys, before any picture is fetched.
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
    // An address stands escaped in attributes but may stand as it is in styles, so both forms are
    // replaced. Without a file the old address stays in the page.
    if (file) written = written.replaceAll(escapeMarkup(src), file).replaceAll(src, file)
  }
  return written
}

async function builtPageFiles({ name, kind }: Project, request: ContentRequest): Promise<File[]> {
  const content = await (kind === 'website' ? fetchWebsiteContent(request) : fetchEmailContent(request))
  if (!content) return []
  const styles = content.css.replaceAll(/<\/style/gi, '')
  const page = `<!doctype html>
<html lang="${escapeMarkup(document.documentElement.lang)}">
<head><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${escapeMarkup(name)}</title>
<style>${styles}</style></head>
<body>${cleanPageMarkup(content.html)}</body>
</html>
`
  // The pictures go in after the markup was cleaned, so the cleaning deals with short addresses
  // and not with whole files. Working on the finished page also reaches addresses in its styles.
  return [webPage(fileNameOf(name, 'page'), await withOwnFiles(page, content.assets, request.authToken))]
}

/** One file for each sheet, named after it where there are several. */
async function sheetFiles({ name }: Project, request: ContentRequest): Promise<File[]> {
  const sheet = await fetchSheetContent(request)
  if (!sheet) return []
  const title = fileNameOf(name, 'sheet')
  const csv = (fileName: string, rows: string[][]) => ({
    name: `${fileName}.csv`,
    type: 'text/csv',
    content: writeCsv(rows),
  })
  const sheets = sheet.data?.sheets ?? []
  // A workbook without sheets still gives one file, with no rows; only a missing workbook counts
  // as nothing to read. A single sheet takes the name of the project alone.
  if (sheets.length < 2) return [csv(title, sheets[0] ? sheetRows(sheets[0]) : [])]
  // The title comes first, so the files of one workbook sort together: sheets A and B of Costs
  // become "Costs, A.csv" and "Costs, B.csv" where the names need no change.
  return sheets.map((one) => csv(`${title}, ${fileNameOf(one.name, one.id)}`, sheetRows(one)))
}

const isTextForm = (form: ProjectForm): form is TextForm => ['html', 'markdown', 'text'].includes(form)

/**
 * The form matters only for documents. Sheets are written as CSV and built pages as HTML whatever
 * was asked for.
 */
function readFiles(project: Project, form: ProjectForm, request: ContentRequest): Promise<File[]> {
  if (project.kind === 'sheet') return sheetFiles(project, request)
  if (project.kind === 'document' && isTextForm(form)) return documentFiles(project, form)
  return builtPageFiles(project, request)
}

/** Saves a project that is no design as files that other programs open; false where there is none to read. */
export async function downloadProject(project: Project, form: ProjectForm, workspaceId: string): Promise<boolean> {
  const { data } = await backendClient.auth.getSession()
  const authToken = data.session?.access_token ?? ''
  const request: ContentRequest = { workspaceId, projectId: project.id, authToken, authType: 'omnar-jwt' }
  const files = await readFiles(project, form, request)
  // One after the other, so the files are saved in the order of the sheets; if saving one fails,
  // the error ends the loop and reaches the caller.
  for (const { name, type, content } of files) {
    // oxlint-disable-next-line no-await-in-loop
    await saveBlobToDevice(new Blob([content], { type: `${type};charset=utf-8` }), name)
  }
  return files.length > 0
}
