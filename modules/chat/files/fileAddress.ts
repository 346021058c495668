import { useQuery } from '@tanstack/react-query'
import { resolveStorageKeys } from '~/packages/core/files/signedUrls'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { safeLink } from '~/shared/ui/safeLink'
import type { Attachment } from '~/modules/chat/messages/chatMessage'
import { ownPicture } from '~/modules/chat/messages/ownPictures'

let asked: { keys: string[]; urls: Promise<Record<string, string>> } | undefined

/** The address of a file; all that are wanted at the same moment are one request. */
async function addressOf(key: string): Promise<string | null> {
  if (!asked) {
    const keys: string[] = []
    const urls = new Promise<void>((resolve) => setTimeout(resolve, 20)).then(() => {
      asked = undefined
      return resolveStorageKeys(keys)
    })
    asked = { keys, urls }
  }
  asked.keys.push(key)
  return (await asked.urls)[key] ?? null
}

/** Null while the file is not known yet, or still on its way from somebody without a connection. */
export function useFileAddress({ storage_key: key = '', url }: Pick<Attachment, 'storage_key' | 'url'>): string | null {
  const own = ownPicture(key)
  const { data = null } = useQuery({
    queryKey: ['chat-file', key],
    queryFn: () => addressOf(key),
    enabled: key !== '' && !own,
    staleTime: 24 * 3600_000,
    refetchInterval: ({ state }) => (state.data === null && state.dataUpdateCount < 10 ? 5000 : false),
  })
  return own ?? (key ? data : (safeLink(url) ?? null))
}

/** Saves a file under its own name; where the browser may not read it, its address opens. */
export async function downloadAttachment({ storage_key: key, url, name }: Attachment): Promise<void> {
  const address = (key && (ownPicture(key) ?? (await addressOf(key)))) || safeLink(url)
  if (!address) throw new Error('This file is not here yet')
  try {
    const answer = await fetch(address)
    if (!answer.ok) throw new Error(`HTTP ${answer.status}`)
    await saveBlobToDevice(await answer.blob(), name)
  } catch (error) {
    console.warn('[downloadAttachment] blob download failed, falling back to direct link:', error)
    Object.assign(document.createElement('a'), { href: address, download: name, rel: 'noopener' }).click()
  }
}
