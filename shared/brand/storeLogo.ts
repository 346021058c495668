import { backendClient } from '~/packages/db/backendClient'
import { publicFileAddress } from '~/packages/db/publicFileAddress'
import { logoAsPixels } from './logoAsPixels'

/** Keeps a logo in the person's own folder, and answers its public address. */
export async function storeLogo(given: File, userId: string): Promise<string> {
  const file = await logoAsPixels(given)
  const path = `${userId}/logo-${Date.now()}.${file.name.split('.').at(-1)}`
  const { error } = await backendClient.storage.from('logos').upload(path, file, { upsert: true })
  if (error) throw error
  return publicFileAddress('logos', path)
}

/** The address of a logo that papers can show: one that was drawn is stored again as a picture. */
export async function logoForPapers(address: string, userId: string): Promise<string> {
  if (!address.endsWith('.svg')) return address
  const drawing = await fetch(address)
  return drawing.ok
    ? storeLogo(new File([await drawing.blob()], 'drawn.svg', { type: 'image/svg+xml' }), userId)
    : address
}
