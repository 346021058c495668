import { backendClient } from '~/packages/db/backendClient'
import { openLater } from '~/packages/core/hosts/openLater'

/** Opens a file of somebody's record in a tab of its own, by an address that works for a minute. */
export async function openHrFile(path: string): Promise<void> {
  const tab = openLater()
  const { data, error } = await backendClient.storage.from('hr-documents').createSignedUrl(path, 60)
  if (data) tab.lead(data.signedUrl)
  else tab.close()
  if (error) throw error
}
