import { decodePartialCBOR } from '@levischuck/tiny-cbor'
import { createHash, createPublicKey, verify, type JsonWebKey } from 'node:crypto'
import * as v from 'valibot'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { ownAddress } from '~/backend/server/ownAddress'
import type { Challenge } from './challenges'

/** Binary fields travel as base64url. */
const bytes = v.pipe(v.string(), v.maxLength(20_000), v.regex(/^[\w-]+$/))
const credential = { id: bytes, rawId: bytes, type: v.literal('public-key') }

export const newCredential = v.object({
  ...credential,
  response: v.object({ clientDataJSON: bytes, attestationObject: bytes }),
})
export const signedAnswer = v.object({
  ...credential,
  response: v.object({ clientDataJSON: bytes, authenticatorData: bytes, signature: bytes }),
})

const refused = () => new FunctionProblem(400, 'This security key could not be checked')
const read = (text: string) => Buffer.from(text, 'base64url')
/** The map at the start of the data, by whatever means it was written. */
function readMap(data: Buffer): Map<unknown, unknown> {
  try {
    // The library reads the memory of its array from the start, and buffers share theirs.
    const [map] = decodePartialCBOR(new Uint8Array(data), 0)
    if (map instanceof Map) return map
  } catch {
    // Said below, like everything else that is no answer of a key.
  }
  throw refused()
}

const hashOf = (data: string | Buffer) => createHash('sha256').update(data).digest()

const clientData = v.pipe(
  v.string(),
  v.parseJson(),
  v.object({ type: v.string(), challenge: v.string(), origin: v.string() }),
)

/** What the browser says it asked the key for has to be what we asked, on a page of ours. */
function checkClientData(text: string, kind: string, { challenge, host }: Challenge, home: string): void {
  const { success, output } = v.safeParse(clientData, read(text).toString())
  const isOurs = success && output.type === kind && output.challenge === challenge
  if (!isOurs || ownAddress(output.origin, home) !== `${output.origin}/` || new URL(output.origin).hostname !== host) {
    throw refused()
  }
}

/** The signed part of every answer: for which host, whether somebody touched the key, and how often it has signed. */
function readKeyData(data: Buffer, host: string) {
  const isForHost = data.length >= 37 && data.subarray(0, 32).equals(hashOf(host))
  const flags = data[32] ?? 0
  if (!isForHost || (flags & 1) === 0) throw refused()
  return { flags, counter: data.readUInt32BE(33) }
}

/** The public key of a new credential in the form that Node reads, for the three kinds that we ask for. */
function readPublicKey(data: Buffer): JsonWebKey {
  const key = readMap(data)
  const part = (name: number) => {
    const value = key.get(name)
    return value instanceof Uint8Array ? Buffer.from(value).toString('base64url') : undefined
  }
  const kind = key.get(3)
  if (kind === -7) return { kty: 'EC', crv: 'P-256', x: part(-2), y: part(-3) }
  if (kind === -8) return { kty: 'OKP', crv: 'Ed25519', x: part(-2) }
  if (kind === -257) return { kty: 'RSA', n: part(-1), e: part(-2) }
  throw refused()
}

/** The key that a person has just added. */
export function readNewKey({ response }: v.InferOutput<typeof newCredential>, challenge: Challenge, home: string) {
  checkClientData(response.clientDataJSON, 'webauthn.create', challenge, home)
  const found = readMap(read(response.attestationObject)).get('authData')
  if (!(found instanceof Uint8Array)) throw refused()
  const data = Buffer.from(found)
  const { flags, counter } = readKeyData(data, challenge.host)
  if ((flags & 0x40) === 0 || data.length < 55) throw refused()
  const end = 55 + data.readUInt16BE(53)
  const public_key = readPublicKey(data.subarray(end))
  try {
    createPublicKey({ key: public_key, format: 'jwk' })
  } catch {
    throw refused()
  }
  return { credential_id: data.subarray(55, end).toString('base64url'), public_key, counter }
}

export type StoredKey = { public_key: JsonWebKey; counter: number }

/** Checks an answer, and gives the new count. One that does not grow was signed by a copy of the key. */
export function checkAnswer(
  { response }: v.InferOutput<typeof signedAnswer>,
  stored: StoredKey,
  challenge: Challenge,
  home: string,
): number {
  checkClientData(response.clientDataJSON, 'webauthn.get', challenge, home)
  const data = read(response.authenticatorData)
  const { counter } = readKeyData(data, challenge.host)
  const signed = Buffer.concat([data, hashOf(read(response.clientDataJSON))])
  const key = createPublicKey({ key: stored.public_key, format: 'jwk' })
  const digest = stored.public_key.kty === 'OKP' ? null : 'sha256'
  if (!verify(digest, signed, key, read(response.signature))) throw refused()
  if ((counter > 0 || stored.counter > 0) && counter <= stored.counter) throw refused()
  return counter
}
