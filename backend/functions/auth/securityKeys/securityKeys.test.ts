import { createHash, generateKeyPairSync, randomBytes, sign } from 'node:crypto'
import { encodeCBOR } from '@levischuck/tiny-cbor'
import { expect, it } from 'vitest'
import { awaitsCode } from '~/packages/core/identity/awaitsCode'
import { callFunction, newPerson, newVisitor } from '~/tools/testPeople'

const home = process.env.TEST_BACKEND!
const hash = (data: string | Buffer) => createHash('sha256').update(data).digest()

/** A security key with its browser, in a few lines. */
function newKey() {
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
    answer(challenge: string, origin = home) {
      const clientDataJSON = browserData('webauthn.get', challenge, origin)
      const authenticatorData = data(1)
      const signature = sign('sha256', Buffer.concat([authenticatorData, hash(clientDataJSON)]), privateKey)
      return credential({ clientDataJSON, authenticatorData, signature })
    },
    reset: () => void (counter = 0),
  }
}

it('adds a security key, and asks for it from then on', async () => {
  const { client, email, password } = await newPerson()
  const key = newKey()
  const begin = () => callFunction(client, 'webauthn-register-options', { deviceName: 'Key ring' })
  const add = (registrationId: string, credential: object) =>
    callFunction(client, 'webauthn-register-verify', { registrationId, credential, deviceName: 'Key ring' })

  const elsewhere = await begin()
  const foreign = key.create(elsewhere.publicKey.challenge, 'https://kiln.example')
  expect(await add(elsewhere.registrationId, foreign)).toEqual({ refused: 400 })
  expect(await add(elsewhere.registrationId, key.create(elsewhere.publicKey.challenge))).toEqual({ refused: 400 })
  const { registrationId, publicKey } = await begin()
  expect(await add(registrationId, key.create(publicKey.challenge))).toEqual({})
  // Whoever added it goes on.
  await client.auth.refreshSession()
  const { data: keys } = await client.from('webauthn_credentials').select('id, device_name')
  expect(keys).toMatchObject([{ device_name: 'Key ring' }])

  const visitor = newVisitor()
  const { data } = await visitor.auth.signInWithPassword({ email, password })
  expect(awaitsCode(data.session)).toBe(true)
  expect((await visitor.from('webauthn_credentials').select()).data).toEqual([])
  const answer = async (make: (challenge: string) => object) => {
    const asked = await callFunction(visitor, 'webauthn-answer-options', {})
    return callFunction(visitor, 'webauthn-answer-verify', {
      answerId: asked.answerId,
      credential: make(asked.publicKey.challenge),
    })
  }
  expect(await answer(() => key.answer('another challenge'))).toEqual({ refused: 400 })
  expect(await answer((challenge) => ({ ...newKey().answer(challenge), id: key.answer('').id }))).toEqual({
    refused: 400,
  })
  expect(await answer((challenge) => key.answer(challenge))).toEqual({})
  expect(awaitsCode((await visitor.auth.refreshSession()).data.session)).toBe(false)
  key.reset()
  expect(await answer((challenge) => key.answer(challenge))).toEqual({ refused: 400 })

  expect((await visitor.auth.mfa.unenroll({ factorId: keys?.[0]?.id ?? '' })).error).toBeNull()
  expect((await visitor.from('webauthn_credentials').select()).data).toEqual([])
})

it('checks a password and leaves the session as it is', async () => {
  const { client, password } = await newPerson()
  expect(await callFunction(client, 'check-password', { password: 'clay' })).toEqual({ is_right: false })
  expect(await callFunction(client, 'check-password', { password })).toEqual({ is_right: true })
  expect((await client.from('user_sessions').select('id')).data).toHaveLength(1)
})
