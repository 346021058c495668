import { backendClient } from '~/packages/db/backendClient'

/** Opens a file of somebody's record in a tab of its own, by an address that works for a minute. */
export async function openHrFile(path: string): Promise<void> {
  const tab = window.open('', '_blank')
  const { data, error } = await backendClient.storage.from('hr-documents').createSignedUrl(path, 60)
  if (tab && data) tab.location.href = data.signedUrl
  else tab?.close()
  if (error) throw error
}
