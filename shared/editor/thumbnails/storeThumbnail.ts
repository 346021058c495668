import { patchProject } from '~/shared/editor/store/patchProject'
import { backendClient } from '~/packages/db/backendClient'

const bucket = 'design-thumbnails'

/** Fired on the window when a version got its picture. */
export const versionThumbnailStored = 'zorvex:version-thumbnail'

export type VersionThumbnail = { designId: string; versionNumber: number; thumbnailUrl: string }

const currentPath = (designId: string, workspaceId?: string | null) =>
  `${workspaceId ? `${workspaceId}/` : ''}${designId}/thumbnail.jpg`

/** Without the host, as the backend may have another one tomorrow: `resolveMediaSrc` makes it whole. */
const addressOf = (path: string) => `/storage/v1/object/public/${bucket}/${path}`

/** Where the present picture of a design stands, if it has one. */
export const designThumbnailUrl = (designId: string, workspaceId?: string | null): string =>
  addressOf(currentPath(designId, workspaceId))

function pictureIn(dataUrl: string): Blob | null {
  const data = dataUrl.split(',')[1]
  if (!data) return null
  return new Blob([Uint8Array.from(atob(data), (sign) => sign.charCodeAt(0))], { type: 'image/jpeg' })
}

async function store(path: string, dataUrl: string): Promise<{ error: unknown }> {
  const picture = pictureIn(dataUrl)
  if (!picture) return { error: 'not a picture' }
  return backendClient.storage.from(bucket).upload(path, picture, { upsert: true, contentType: 'image/jpeg' })
}

/** Replaces the picture of a design. The address changes each time, so that lists load the new one. */
export async function uploadDesignThumbnail(
  designId: string,
  dataUrl: string,
  workspaceId?: string | null,
): Promise<string | null> {
  const path = currentPath(designId, workspaceId)
  const { error } = await store(path, dataUrl)
  return error ? null : `${addressOf(path)}?t=${Date.now()}`
}

/** Keeps the picture of one version, which never changes. */
export async function uploadVersionThumbnailToStorage(
  designId: string,
  versionNumber: number,
  dataUrl: string,
  workspaceId?: string | null,
): Promise<string | null> {
  const path = `${workspaceId || 'global'}/${designId}/versions/v${versionNumber}/thumbnail.jpg`
  const { error } = await store(path, dataUrl)
  if (error) console.warn('[thumbnail] uploadVersionThumbnailToStorage failed:', error)
  return error ? null : addressOf(path)
}

export async function updateVersionThumbnailUrl(designId: string, versionNumber: number, thumbnailUrl: string) {
  const { error } = await backendClient
    .from('design_versions')
    .update({ thumbnail_url: thumbnailUrl })
    .match({ design_id: designId, version_number: versionNumber })
  if (error) return console.warn('[thumbnail] updateVersionThumbnailUrl failed:', error)
  const detail: VersionThumbnail = { designId, versionNumber, thumbnailUrl }
  globalThis.window?.dispatchEvent(new CustomEvent(versionThumbnailStored, { detail }))
}

/** The kinds of projects that have a table of their own. */
export type ProductKind = 'design' | 'website' | 'newsletter' | 'photo' | 'document'

/** Writes the picture's address into the row of a project or of a template. */
export async function updateProjectThumbnailUrl(
  id: string,
  thumbnail_url: string,
  kind: ProductKind,
  isTemplate = false,
): Promise<{ error: unknown }> {
  const table = isTemplate ? 'design_templates' : (`workspace_${kind}_projects` as const)
  const { data, error } = await backendClient.from(table).update({ thumbnail_url }).eq('id', id).select('id')
  // Rows that this person may not change are passed over without an error.
  return { error: error ?? (data.length > 0 ? null : new Error('There is no such project to change')) }
}

/** Leaves storing the picture to the server; answers its address. The token stands in for a signed-in person. */
export async function persistThumbnailViaApi(
  designId: string,
  dataUrl: string,
  workspaceId?: string | null,
  accessToken?: string,
) {
  try {
    const body = { id: designId, thumbnail_data: dataUrl }
    const answer = await patchProject(body, { workspaceId, accessToken })
    if (answer.ok) return designThumbnailUrl(designId, workspaceId)
    console.warn('[thumbnail] persistThumbnailViaApi failed:', answer.status)
  } catch (error) {
    console.warn('[thumbnail] persistThumbnailViaApi error:', error)
  }
  return null
}

type Version = { id: string; workspace_id: string; versionNumber: number | null }

/** The picture of a saved version, if there is one, which is also the present one of its design. A failure harms nothing but the picture. */
export async function keepVersionThumbnail({ id, workspace_id, versionNumber }: Version, dataUrl: string) {
  const [current, version] = await Promise.all([
    uploadDesignThumbnail(id, dataUrl, workspace_id),
    versionNumber === null ? null : uploadVersionThumbnailToStorage(id, versionNumber, dataUrl, workspace_id),
  ])
  if (version && versionNumber !== null) await updateVersionThumbnailUrl(id, versionNumber, version)
  if (current) await updateProjectThumbnailUrl(id, current, 'design')
}
