import { bytesOfText, textOfBytes } from './bytesAsText'

/** What a person's vault opens with, as it is stored. Nobody but they can read the private key. */
export type VaultUserKeys = {
  publicKey: string
  privateKeyEnc: string
  kdf: { alg: string; iterations: number; salt: string; iv: string }
  fingerprint: string
}

/** The key of a collection for one of its people. */
export type WrappedCollectionKey = { wrappedKey: string; ephPublicKey: string; iv: string }

const curve = { name: 'ECDH', namedCurve: 'P-256' }
const collectionKey = { name: 'AES-GCM', length: 256 }
const derivation = 'PBKDF2-SHA-256'
const rounds = 600_000

const randomBytes = (count: number) => crypto.getRandomValues(new Uint8Array(count))

async function passphraseKey(passphrase: string, kdf: VaultUserKeys['kdf'], use: 'encrypt' | 'decrypt') {
  if (kdf.alg !== derivation) throw new Error(`Unknown way from a passphrase to a key: ${kdf.alg}`)
  // The same letters come in several forms, by the keyboard on which they were typed.
  const typed = new TextEncoder().encode(passphrase.normalize('NFKC'))
  const material = await crypto.subtle.importKey('raw', typed, 'PBKDF2', false, ['deriveKey'])
  const { iterations, salt } = kdf
  const way = { name: 'PBKDF2', hash: 'SHA-256', iterations, salt: bytesOfText(salt) }
  return crypto.subtle.deriveKey(way, material, collectionKey, false, [use])
}

/** The digest of a public key in a form that two people can read to each other. */
export async function fingerprintOf(publicKey: string): Promise<string> {
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', bytesOfText(publicKey)))
  const signs = Array.from(digest, (byte) => byte.toString(16).padStart(2, '0')).join('')
  return signs.toUpperCase().replaceAll(/.{4}(?=.)/g, '$& ')
}

export async function createUserVaultKeys(passphrase: string): Promise<VaultUserKeys> {
  const pair = await crypto.subtle.generateKey(curve, true, ['deriveKey'])
  const publicKey = textOfBytes(await crypto.subtle.exportKey('raw', pair.publicKey))
  const privateKey = await crypto.subtle.exportKey('pkcs8', pair.privateKey)
  const iv = randomBytes(12)
  const kdf = { alg: derivation, iterations: rounds, salt: textOfBytes(randomBytes(16)), iv: textOfBytes(iv) }
  const key = await passphraseKey(passphrase, kdf, 'encrypt')
  const encrypted = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, privateKey)
  return { publicKey, privateKeyEnc: textOfBytes(encrypted), kdf, fingerprint: await fingerprintOf(publicKey) }
}

/** What AES-GCM throws for a wrong key or changed bytes. */
const isMismatch = (error: unknown) => error instanceof Error && error.name === 'OperationError'

const bytesOfCoordinate = (text = '') => bytesOfText(text.replaceAll('-', '+').replaceAll('_', '/'))

export type OpenedUserKeys = { privateKey: CryptoKey; publicKey: string }

/**
 * The keys of a person; undefined for a wrong passphrase. The public one is worked out from the private one: that which is stored
 * could have been exchanged for somebody else's.
 */
export async function unlockUserKeys(
  { privateKeyEnc, kdf }: Pick<VaultUserKeys, 'privateKeyEnc' | 'kdf'>,
  passphrase: string,
): Promise<OpenedUserKeys | undefined> {
  const key = await passphraseKey(passphrase, kdf, 'decrypt')
  try {
    const way = { name: 'AES-GCM', iv: bytesOfText(kdf.iv) }
    const opened = await crypto.subtle.decrypt(way, key, bytesOfText(privateKeyEnc))
    const readable = await crypto.subtle.importKey('pkcs8', opened, curve, true, ['deriveKey'])
    const { x, y } = await crypto.subtle.exportKey('jwk', readable)
    const publicKey = textOfBytes(Uint8Array.from([4, ...bytesOfCoordinate(x), ...bytesOfCoordinate(y)]))
    return { publicKey, privateKey: await crypto.subtle.importKey('pkcs8', opened, curve, false, ['deriveKey']) }
  } catch (error) {
    if (isMismatch(error)) return undefined
    throw error
  }
}

export const newCollectionKey = (): Promise<CryptoKey> =>
  crypto.subtle.generateKey(collectionKey, true, ['encrypt', 'decrypt'])

const importPublicKey = (publicKey: string) => crypto.subtle.importKey('raw', bytesOfText(publicKey), curve, true, [])

const sharedKey = (privateKey: CryptoKey, publicKey: CryptoKey, use: 'wrapKey' | 'unwrapKey') =>
  crypto.subtle.deriveKey({ name: 'ECDH', public: publicKey }, privateKey, collectionKey, false, [use])

/** The key of a collection as only the owner of that public key can read it. */
export async function wrapCollectionKey(key: CryptoKey, publicKey: string): Promise<WrappedCollectionKey> {
  const once = await crypto.subtle.generateKey(curve, false, ['deriveKey'])
  const wrapping = await sharedKey(once.privateKey, await importPublicKey(publicKey), 'wrapKey')
  const iv = randomBytes(12)
  const wrapped = await crypto.subtle.wrapKey('raw', key, wrapping, { name: 'AES-GCM', iv })
  const ephPublicKey = textOfBytes(await crypto.subtle.exportKey('raw', once.publicKey))
  return { wrappedKey: textOfBytes(wrapped), ephPublicKey, iv: textOfBytes(iv) }
}

/** Throws where it was wrapped for somebody else, or for keys that the person no longer has. */
export async function unwrapCollectionKey(wrapped: WrappedCollectionKey, privateKey: CryptoKey): Promise<CryptoKey> {
  const wrapping = await sharedKey(privateKey, await importPublicKey(wrapped.ephPublicKey), 'unwrapKey')
  const way = { name: 'AES-GCM', iv: bytesOfText(wrapped.iv) }
  const usages: KeyUsage[] = ['encrypt', 'decrypt']
  const bytes = bytesOfText(wrapped.wrappedKey)
  return crypto.subtle.unwrapKey('raw', bytes, wrapping, way, collectionKey, true, usages)
}
