import type { StoreMedia } from '~/modules/canvas/import/finishPages'
import { resolveStorageKeys } from '~/packages/core/files/signedUrls'
import { collectPageStorageKeys } from '~/shared/drawing/media/elementStorageKeys'
import { fetchFile } from '~/shared/drawing/media/fetchFile'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import type { DesignPage } from '~/shared/drawing/page/designPage'

async function copyOf(key: string, address: string | undefined, storeMedia: StoreMedia): Promise<string> {
  if (!address) return key
  try {
    const content = await (await fetchFile(resolveMediaSrc(address))).blob()
    const stored = await storeMedia(new File([content], key.split('/').at(-1) ?? key, { type: content.type }))
    return stored?.storageKey ?? key
  } catch (error) {
    console.warn('A file of another workspace could not be copied:', error)
    return key
  }
}

export type Taken = Required<Pick<DesignPage, 'elements' | 'fonts'>>

/**
 * Elements of a design in another workspace with copies of their files: colleagues and visitors here can't open those that
 * lie there. Their addresses have to be asked for afterwards.
 */
export async function withOwnFiles(taken: Taken, storeMedia: StoreMedia): Promise<Taken> {
  const keys = collectPageStorageKeys([taken])
  const addresses = await resolveStorageKeys(keys)
  const copies = await Promise.all(
    keys.map(async (key) => [key, await copyOf(key, addresses[key], storeMedia)] as const),
  )
  const own: Taken = JSON.parse(
    copies.reduce((written, [key, copy]) => written.replaceAll(key, () => copy), JSON.stringify(taken)),
  )
  return own
}
