import { expect, it } from 'vitest'
import { awaitsCode } from '~/packages/core/identity/awaitsCode'
import { callFunction, newPerson, newVisitor } from '~/tools/testPeople'
import { newKey } from './testKey'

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
