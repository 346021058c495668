import { expect, it } from 'vitest'
import { decryptItem, encryptItem } from './itemSecrets'
import {
  createUserVaultKeys,
  fingerprintOf,
  newCollectionKey,
  unlockUserKeys,
  unwrapCollectionKey,
  wrapCollectionKey,
} from './vaultKeys'

const place = { workspaceId: 'halden', collectionId: 'sales', id: 'portal' }

it('opens what was shared with a person by their passphrase alone', async () => {
  const [jonas, samir] = await Promise.all([createUserVaultKeys('blå glasur på kvelden'), createUserVaultKeys('other')])
  const key = await newCollectionKey()
  const secret = await encryptItem(key, place, { username: 'orders', password: ' pass "word" ', notes: '' })
  const wrapped = await wrapCollectionKey(key, jonas.publicKey)

  expect(await unlockUserKeys(jonas, 'blå glasur på morgenen')).toBeUndefined()
  // The same words from a keyboard that puts the ring on the "a" by itself.
  const own = await unlockUserKeys(jonas, 'blå glasur på kvelden'.normalize('NFD'))
  expect(own?.publicKey).toBe(jonas.publicKey)
  const opened = await unwrapCollectionKey(wrapped, own!.privateKey)
  expect(await decryptItem(opened, place, secret)).toEqual({ username: 'orders', password: ' pass "word" ' })

  const other = await unlockUserKeys(samir, 'other')
  await expect(unwrapCollectionKey(wrapped, other!.privateKey)).rejects.toThrow()
})

it('reads no item in the place of another one', async () => {
  const key = await newCollectionKey()
  const secret = await encryptItem(key, place, { password: 'kiln' })
  for (const other of [{ id: 'bank' }, { collectionId: 'studio' }, { workspaceId: 'nordhem' }]) {
    await expect(decryptItem(key, { ...place, ...other }, secret)).rejects.toThrow()
  }
})

it('uses nothing twice, and tells keys apart', async () => {
  const { publicKey, fingerprint } = await createUserVaultKeys('kiln')
  const key = await newCollectionKey()
  const [first, second] = await Promise.all([wrapCollectionKey(key, publicKey), wrapCollectionKey(key, publicKey)])
  for (const part of ['wrappedKey', 'ephPublicKey', 'iv'] as const) expect(first[part]).not.toBe(second[part])
  const [one, again] = await Promise.all([encryptItem(key, place, {}), encryptItem(key, place, {})])
  expect(one.iv).not.toBe(again.iv)
  expect(fingerprint).toMatch(/^([0-9A-F]{4} ){15}[0-9A-F]{4}$/)
  expect(await fingerprintOf(publicKey)).toBe(fingerprint)
})
