/*
 * Turns the stored content of a website or mail into one standalone HTML file. The session's token
 * opens the content, which is set into a full document with its styles in the head. `withOwnFiles`
 * then exchanges picture addresses for the files themselves, and the text is wrapped in a Blob.
 * Content that cannot be read gives an empty list.
 */
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { backendClient } from '~/packages/db/backendClient'
import { embeddedFile } from '~/shared/drawing/page/embeddedFiles'
import { fileNameOf } from '~/shared/files/fileNameOf'
import { cleanPageMarkup } from '~/shared/markup/cleanMarkup'
import type { ProjectFile, StoredProject } from '~/shared/nav/feature'
import {
  type ContentRequest,
  fetchEmailContent,
  fetchWebsiteContent,
  resolveDownloadStorageKeys,
} from './projectContent'

type Asset = { src?: string; storageKey?: string }

/** The page with its pictures written into it: their addresses end after a while. */
async function withOwnFiles(markup: string, assets: unknown[], authToken: string): Promise<string> {
  // The entries are of unknown shape. `Object(null)` gives an empty object, so a null entry is
  // dropped here and does not throw while it is taken apart.
  const stored = assets.filter((asset): asset is Required<Asset> => {
    const { src, storageKey } = Object(asset) as Asset
    return Boolean(src && storageKey)
  })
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
    // The escaped form goes first, since an address such as `a?x=1&y=2` stands in attributes as
    // `a?x=1&amp;y=2`. The plain form follows, for places such as the styles.
    if (file) written = written.replaceAll(escapeMarkup(src), file).replaceAll(src, file)
  }
  return written
}

/** A website or a mail as a page that any browser shows. */
export async function downloadBuiltPage({ id, name, kind, workspaceId }: StoredProject): Promise<ProjectFile[]> {
  const { data } = await backendClient.auth.getSession()
  const authToken = data.session?.access_token ?? ''
  const request: ContentRequest = { workspaceId, projectId: id, authToken, authType: 'omnar-jwt' }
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
  // Pictures are written in after the body is cleaned and over the whole page, so addresses in the
  // styles are exchanged too.
  const file = new Blob([await withOwnFiles(page, content.assets, authToken)], { type: 'text/html;charset=utf-8' })
  return [{ name: `${fileNameOf(name, 'page')}.html`, file }]
}
