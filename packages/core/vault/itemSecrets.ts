import { bytesOfText, textOfBytes } from './bytesAsText'

/** What is secret about an item. Only fields with a value are there. */
export type ItemPayload = { url?: string; username?: string; password?: string; totp?: string; notes?: string }

export type ItemSecret = { ciphertext: string; iv: string }

/** Where an item lies. Its secret opens nowhere else, so that nobody can pass one off as another. */
export type ItemPlace = { workspaceId: string; collectionId: string; id: string }

export const payloadFields = ['url', 'username', 'password', 'totp', 'notes'] as const

/** Only texts, and none that are empty, whatever was stored. */
export function filledPayload(values: Partial<Record<keyof ItemPayload, unknown>>): ItemPayload {
  const payload: ItemPayload = {}
  for (const field of payloadFields) {
    const value = values[field]
    if (typeof value === 'string' && value !== '') payload[field] = value
  }
  return payload
}

const way = ({ workspaceId, collectionId, id }: ItemPlace, iv: Uint8Array<ArrayBuffer>) => ({
  name: 'AES-GCM',
  iv,
  additionalData: new TextEncoder().encode(`${workspaceId}:${collectionId}:${id}`),
})

export async function encryptItem(key: CryptoKey, place: ItemPlace, payload: ItemPayload): Promise<ItemSecret> {
  const iv = crypto.getRandomValues(new Uint8Array(12))
  const text = new TextEncoder().encode(JSON.stringify(filledPayload(payload)))
  return { ciphertext: textOfBytes(await crypto.subtle.encrypt(way(place, iv), key, text)), iv: textOfBytes(iv) }
}

/** Throws where the key, the place or a single byte is another one. */
export async function decryptItem(key: CryptoKey, place: ItemPlace, secret: ItemSecret): Promise<ItemPayload> {
  const opened = await crypto.subtle.decrypt(way(place, bytesOfText(secret.iv)), key, bytesOfText(secret.ciphertext))
  const read: unknown = JSON.parse(new TextDecoder().decode(opened))
  return typeof read === 'object' && read !== null ? filledPayload(read) : {}
}
