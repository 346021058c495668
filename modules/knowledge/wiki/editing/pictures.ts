import { resolveStorageKeys } from '~/packages/core/files/signedUrls'
import { getCurrentWorkspaceId } from '~/packages/core/workspace/currentWorkspace'
import { backendClient } from '~/packages/db/backendClient'

const bucket = 'page-files'

/** Pictures that were stored a moment ago are shown from this browser. */
const fresh = new Map<string, string>()

const newPath = (workspaceId: string, pageId: string) => `${workspaceId}/pages/${pageId}/${crypto.randomUUID()}`

/** Stores a picture for a page. Answers the path by which blocks name it. */
export async function storePicture(workspaceId: string, pageId: string, file: File): Promise<string> {
  const path = newPath(workspaceId, pageId)
  const { error } = await backendClient.storage.from(bucket).upload(path, file, { contentType: file.type })
  if (error) throw error
  fresh.set(path, URL.createObjectURL(file))
  return path
}

/** Stores a picture of another page once more, for this one. */
export async function copyPicture(path: string, pageId: string): Promise<string> {
  const copy = newPath(getCurrentWorkspaceId(), pageId)
  const { error } = await backendClient.storage.from(bucket).copy(path, copy)
  if (error) throw error
  return copy
}

export async function pictureAddress(path: string): Promise<string | null> {
  return fresh.get(path) ?? (await resolveStorageKeys([path], bucket))[path] ?? null
}
