import { resolveStorageKeys } from '~/packages/core/files/signedUrls'
import { backendClient } from '~/packages/db/backendClient'

const bucket = 'page-files'

/** Pictures that were stored a moment ago are shown from this browser. */
const fresh = new Map<string, string>()

/** Stores a picture for a page. Answers the path by which blocks name it. */
export async function storePicture(workspaceId: string, pageId: string, file: File): Promise<string> {
  const path = `${workspaceId}/pages/${pageId}/${crypto.randomUUID()}`
  const { error } = await backendClient.storage.from(bucket).upload(path, file, { contentType: file.type })
  if (error) throw error
  fresh.set(path, URL.createObjectURL(file))
  return path
}

export async function pictureAddress(path: string): Promise<string | null> {
  return fresh.get(path) ?? (await resolveStorageKeys([path], bucket))[path] ?? null
}
