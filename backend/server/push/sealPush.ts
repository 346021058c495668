import { createCipheriv, createECDH, hkdfSync, randomBytes } from 'node:crypto'

/** What a browser hands over when it subscribes, in base64url. */
export type PushKeys = { p256dh: string; auth: string }

const bytes = (text: string) => Buffer.from(text, 'base64url')

const derive = (secret: Buffer, salt: Buffer, purpose: (string | Buffer)[], length: number) =>
  Buffer.from(hkdfSync('sha256', secret, salt, Buffer.concat(purpose.map((part) => Buffer.from(part))), length))

/** A key for one message. */
const newSender = () => {
  const key = createECDH('prime256v1')
  key.generateKeys()
  return { key, salt: randomBytes(16) }
}

/** Encrypts a message so that only the subscribed browser reads it, and not the service that passes it on (RFC 8291). */
export function sealPush(message: string, { p256dh, auth }: PushKeys, { key, salt } = newSender()): Buffer {
  const [browser, own] = [bytes(p256dh), key.getPublicKey()]
  const secret = derive(key.computeSecret(browser), bytes(auth), ['WebPush: info\0', browser, own], 32)
  const cipher = createCipheriv(
    'aes-128-gcm',
    derive(secret, salt, ['Content-Encoding: aes128gcm\0'], 16),
    derive(secret, salt, ['Content-Encoding: nonce\0'], 12),
  )
  const recordSize = Buffer.from([0, 0, 16, 0])
  // The mark says that no further record follows.
  const sealed = [cipher.update(message), cipher.update(Buffer.from([2])), cipher.final(), cipher.getAuthTag()]
  return Buffer.concat([salt, recordSize, Buffer.from([own.length]), own, ...sealed])
}
