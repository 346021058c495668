import { backendAddress, backendKey } from '~/packages/db/backendSettings'
import { edgeFunctionHeaders } from '~/packages/db/edgeFunctionHeaders'
import { applyRegionHeader } from '~/packages/db/routingRegion'

/** What a page builder keeps of a page. */
type BuiltPage = {
  html: string
  css: string
  gjsProject: Record<string, unknown>
  assets: unknown[]
  loadedFonts?: unknown
  version?: unknown
}

type WebsiteExtras = { seo?: unknown; needsHydration?: unknown; designMetadata?: unknown }
type EmailExtras = { subject?: string; previewText?: string; plainText?: string }

/** Whose right opens the content: that of the signed-in person, of another token, or what everybody may see. */
export type ContentRequest = {
  workspaceId: string
  projectId: string
  authToken: string
  authType: 'omnar-jwt' | 'service-token' | 'access-token'
}

/** Where the page builders keep their content, in the bucket `design-content`. */
export const websiteContentKey = (workspaceId: string, projectId: string) => `${workspaceId}/${projectId}/website.json`
export const emailContentKey = (workspaceId: string, projectId: string) => `${workspaceId}/${projectId}/email.json`

const headersFor = ({ authToken, authType }: Pick<ContentRequest, 'authToken' | 'authType'>) =>
  applyRegionHeader(edgeFunctionHeaders(authType === 'service-token' ? backendKey : authToken))

async function fetchBuiltPage<Extras>(
  request: ContentRequest,
  key: string,
  tag: string,
): Promise<(BuiltPage & Extras) | null> {
  try {
    const address = `${backendAddress}/storage/v1/object/authenticated/design-content/${key}`
    const answer = await fetch(address, { headers: headersFor(request) })
    if (!answer.ok) {
      console.warn(`[${tag}] Storage fetch returned ${answer.status} for ${key}`)
      return null
    }
    const stored: Partial<BuiltPage> & Extras = await answer.json()
    if (!stored.html && !stored.gjsProject) {
      console.warn(`[${tag}] Content missing html/gjsProject`)
      return null
    }
    return { html: '', css: '', gjsProject: {}, assets: [], ...stored }
  } catch (error) {
    console.warn(`[${tag}] Storage fetch failed:`, error)
    return null
  }
}

/** A website as its builder stored it; null when it cannot be read. */
export const fetchWebsiteContent = (request: ContentRequest) =>
  fetchBuiltPage<WebsiteExtras>(request, websiteContentKey(request.workspaceId, request.projectId), 'website-content')

export const fetchEmailContent = (request: ContentRequest) =>
  fetchBuiltPage<EmailExtras>(request, emailContentKey(request.workspaceId, request.projectId), 'email-content')

/** Links to files by their keys, asked for with the token that the download holds. */
export async function resolveDownloadStorageKeys(
  storageKeys: string[],
  authToken: string,
): Promise<Record<string, string>> {
  if (storageKeys.length === 0) return {}
  try {
    const answer = await fetch(`${backendAddress}/functions/v1/generate-signed-urls-batch`, {
      method: 'POST',
      headers: headersFor({ authToken, authType: 'access-token' }),
      body: JSON.stringify({ storage_keys: [...new Set(storageKeys)] }),
    })
    if (answer.ok) return (await answer.json()).urls ?? {}
    console.warn(`[useProjectDownload] generate-signed-urls-batch returned ${answer.status}`)
  } catch (error) {
    console.warn('[useProjectDownload] Storage key resolution failed:', error)
  }
  return {}
}
