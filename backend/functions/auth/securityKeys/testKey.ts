import { createHash, generateKeyPairSync, randomBytes, sign } from 'node:crypto'
import { encodeCBOR } from '@levischuck/tiny-cbor'

const home = process.env.TEST_BACKEND!
const hash = (data: string | Buffer) => createHash('sha256').update(data).digest()

/** A security key with its browser, in a few lines. */
export function newKey() {
  const { privateKey, publicKey } = generateKeyPairSync('ec', { namedCurve: 'P-256' })
  const id = randomBytes(16)
  let counter = 0
  const data = (flags: number, rest = Buffer.alloc(0)) => {
    const count = Buffer.alloc(4)
    count.writeUInt32BE(++counter)
    return Buffer.concat([hash(new URL(home).hostname), Buffer.from([flags]), count, rest])
  }
  const browserData = (type: string, challenge: string, origin: string) =>
    Buffer.from(JSON.stringify({ type, challenge, origin }))
  const credential = (response: Record<string, Buffer>) => ({
    id: id.toString('base64url'),
    rawId: id.toString('base64url'),
    type: 'public-key',
    response: Object.fromEntries(Object.entries(response).map(([name, part]) => [name, part.toString('base64url')])),
  })
  return {
    create(challenge: string, origin = home) {
      const { x = '', y = '' } = publicKey.export({ format: 'jwk' })
      const point = (text: string) => new Uint8Array(Buffer.from(text, 'base64url'))
      const cose = new Map<number, number | Uint8Array>([
        [1, 2],
        [3, -7],
        [-1, 1],
        [-2, point(x)],
        [-3, point(y)],
      ])
      const rest = Buffer.concat([Buffer.alloc(16), Buffer.from([0, id.length]), id, encodeCBOR(cose)])
      const attestation = new Map<string, string | Uint8Array | Map<string, string>>([
        ['fmt', 'none'],
        ['attStmt', new Map()],
        ['authData', new Uint8Array(data(0x41, rest))],
      ])
      return credential({
        clientDataJSON: browserData('webauthn.create', challenge, origin),
        attestationObject: Buffer.from(encodeCBOR(attestation)),
      })
    },
    /** `flags` tell whether somebody touched it (1) and was recognised (4). */
    answer(challenge: string, origin = home, flags = 1) {
      const clientDataJSON = browserData('webauthn.get', challenge, origin)
      const authenticatorData = data(flags)
      const signature = sign('sha256', Buffer.concat([authenticatorData, hash(clientDataJSON)]), privateKey)
      return credential({ clientDataJSON, authenticatorData, signature })
    },
    reset: () => void (counter = 0),
  }
}
