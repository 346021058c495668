import { backendClient } from '~/packages/db/backendClient'

const bucket = 'home-assets'
export type HeroMediaKind = 'image' | 'video'

const usual = { image: 'png', video: 'mp4' }

/** Stores a picture or a film for the first view of the templates, and gives its public address. */
export async function uploadHeroMedia(workspaceId: string, file: File, kind: HeroMediaKind = 'image'): Promise<string> {
  const ending = /\.(\w{1,10})$/.exec(file.name)?.[1] ?? usual[kind]
  const path = `${workspaceId}/templates/header-${Date.now()}.${ending}`
  const files = backendClient.storage.from(bucket)
  const { error } = await files.upload(path, file, { contentType: file.type })
  if (error) throw error
  return files.getPublicUrl(path).data.publicUrl
}
