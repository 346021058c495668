import { backendClient } from '~/packages/db/backendClient'
import { userAssetStorageKey } from '~/packages/core/files/userAssetStorageKey'

const hour = 3600

/**
 * An address at which a model can read a picture. It lies in the person's own folder under a name that nobody can guess, and the
 * address ends after an hour.
 */
export async function uploadAIAttachment(address: string, name = 'upload'): Promise<string> {
  if (/^https?:/i.test(address)) return address
  const content = await (await fetch(address)).blob()
  const { data: session } = await backendClient.auth.getSession()
  const fileName = /\.\w+$/.test(name) ? name : `${name}.${content.type.split('/')[1]?.replace(/\W.*/, '') || 'jpg'}`
  const key = userAssetStorageKey(session.session?.user.id ?? '', fileName)
  const files = backendClient.storage.from('assets')
  const { error } = await files.upload(key, content, { contentType: content.type, upsert: false })
  if (error) throw new Error(`Failed to upload attachment: ${error.message}`)
  const { data, error: refused } = await files.createSignedUrl(key, hour)
  if (!data) throw new Error(`Failed to upload attachment: ${refused?.message}`)
  return data.signedUrl
}
