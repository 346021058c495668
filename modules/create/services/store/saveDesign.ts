import { contentBucketOf } from '~/packages/core/documents/contentBucket'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { backendClient } from '~/packages/db/backendClient'
import { errorMessageOf } from '~/packages/db/backendError'
import type { Design } from '~/shared/drawing/stored/design'
import type { Refusal } from '~/shared/editor/saving/tellRefusal'
import { storeByAccess } from '~/shared/editor/store/externalAccess'
import { patchProject } from '~/shared/editor/store/patchProject'
import { forgetPrefetchedDesign } from './prefetchDesign'

/** Every save has a file of its own: one that breaks off, or comes too late, leaves the others whole. */
const newContentPath = ({ workspace_id, id }: SavedDesign) => `${workspace_id}/${id}/${crypto.randomUUID()}.json`

/** Editors of what is large write their file themselves, piece by piece. */
const contentFile = (content: object) =>
  content instanceof Blob ? content : new Blob([JSON.stringify(content)], { type: 'application/json' })

type Stored = { path: string } | Refusal

/** Stores the content of a project. Whoever may not change it any more, or is no longer signed in, reads so. */
async function uploadContent(bucket: string, path: string, content: object): Promise<Stored> {
  try {
    const file = contentFile(content)
    const { error } = await backendClient.storage.from(bucket).upload(path, file, { upsert: true })
    if (!error) return { path }
    console.warn('[useCanvasDesign] Direct content upload failed:', error)
    return error.statusCode === '401' || error.statusCode === '403' ? { refusal: error.message } : {}
  } catch (error) {
    console.warn('[useCanvasDesign] Direct content upload error:', error)
    return {}
  }
}

/** Stores what a version holds anew, in another form that says the same. */
export async function renewContent({ kind, content_storage_key: path }: Design, content: Blob): Promise<void> {
  if (path && onlineMonitor.online) await uploadContent(contentBucketOf(kind), path, content)
}

export type SavedDesign = Pick<Design, 'id' | 'workspace_id' | 'current_version' | 'kind'> & {
  region?: string
  /** In place of a signed-in person. */
  accessToken?: string
  /** The log of what several people write at once, where the content comes from there. */
  sharedLog?: string
}

/** Where the content lies from now on, or what is against storing it. */
async function storeContent(design: SavedDesign, content: object): Promise<Stored> {
  if (!design.accessToken) return uploadContent(contentBucketOf(design.kind), newContentPath(design), content)
  const stored = await storeByAccess(design.accessToken, contentFile(content))
  return stored ? { path: stored.storageKey } : {}
}

type Upload = { path: string; basedOn: number | null }
/** "not stored" where the upload has not arrived: without a connection it waits in the browser. */
type VersionAnswer =
  | { version_number: number }
  | { newer_version: number }
  | ({ refusal: string } & Refusal)
  | 'not stored'
  | null

/** What is known of the content beside it: the paper and the words of documents, the template, the size and the elements of designs. */
export type SavedFigures = {
  page_settings?: object
  word_count?: number
  source_template_id?: string | null
  canvas_width?: number
  canvas_height?: number
  parts?: number
}

/** Makes the uploaded content the newest version. Asked twice about the same file it answers the same. */
export async function bumpDesignVersion(
  { id, workspace_id, region, accessToken, sharedLog }: SavedDesign,
  upload?: Upload,
  figures?: SavedFigures,
): Promise<VersionAnswer> {
  const file = upload && {
    content_storage_key: upload.path,
    based_on: upload.basedOn,
    shared_log: sharedLog,
    ...figures,
  }
  try {
    const body = { id, action: 'bump-version', ...file }
    const answer = await patchProject(body, { workspaceId: workspace_id, region, accessToken })
    const told: { version_number?: unknown; error?: unknown; withheld?: Refusal['withheld'] } = await answer
      .json()
      .catch(() => ({}))
    const { version_number } = told
    if (answer.status === 409 && typeof version_number === 'number') return { newer_version: version_number }
    if (answer.status === 400 && upload) return 'not stored'
    if (answer.status === 403 && typeof told.error === 'string') return { refusal: told.error, withheld: told.withheld }
    if (!answer.ok) console.warn('[useCanvasDesign] bump-version failed:', answer.status, told)
    else if (typeof version_number === 'number') return { version_number }
    else console.warn('[useCanvasDesign] bump-version returned no version_number:', told)
  } catch (error) {
    console.warn('[useCanvasDesign] bump-version error:', errorMessageOf(error))
  }
  return null
}

export type SaveResult =
  | { outcome: 'saved'; version_number: number }
  /** Somebody has saved a version that this work is not based on. Nothing was written. */
  | { outcome: 'newer'; version_number: number }
  /** With what the server has against it, where it says so. */
  | ({ outcome: 'failed' } & Refusal)

/** Uploads whose save was never answered. The server may have taken them, so the next save asks first. */
const unanswered = new Map<string, Upload>()

/**
 * Saves a project of any kind as a new version, unless somebody else has saved since the one it is based on. `current_version` is the
 * version that was opened, or the one that the last save answered.
 */
export async function saveDesign(design: SavedDesign, content: object, figures?: SavedFigures): Promise<SaveResult> {
  const { id } = design
  // Its file would wait in the browser, one for each try, and be asked for before it arrives.
  if (!onlineMonitor.online) return { outcome: 'failed' }
  let basedOn = design.current_version ?? null
  const earlier = unanswered.get(id)
  if (earlier?.basedOn === basedOn) {
    const answer = await bumpDesignVersion(design, earlier)
    if (!answer) return { outcome: 'failed' }
    unanswered.delete(id)
    // What was refused is not asked for again: by now there is something else to save.
    if (answer !== 'not stored' && !('refusal' in answer)) {
      if ('newer_version' in answer) return { outcome: 'newer', version_number: answer.newer_version }
      basedOn = answer.version_number
    }
  }
  const stored = await storeContent(design, content)
  if (!('path' in stored)) return { outcome: 'failed', ...stored }
  const { path } = stored
  const upload = { path, basedOn }
  unanswered.set(id, upload)
  const answer = await bumpDesignVersion(design, upload, figures)
  if (!answer || answer === 'not stored') return { outcome: 'failed' }
  unanswered.delete(id)
  if ('refusal' in answer) return { outcome: 'failed', ...answer }
  forgetPrefetchedDesign(id)
  if ('version_number' in answer) return { outcome: 'saved', version_number: answer.version_number }
  if (!design.accessToken) void backendClient.storage.from(contentBucketOf(design.kind)).remove([path])
  return { outcome: 'newer', version_number: answer.newer_version }
}
