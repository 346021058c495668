import { afterEach, expect, it } from 'vitest'
import { decryptItem } from '~/packages/core/vault/itemSecrets'
import { backendClient } from '~/packages/db/backendClient'
import { newTeam } from '~/tools/testPeople'
import { addVaultItems, changeVaultItem, createVaultCollection } from './items/itemChanges'
import { openCollectionKeys, withPresentKey } from './keys/collectionKeys'
import { createVault, unlockVault } from './keys/ownKeys'
import { lockVault } from './keys/vaultSession'
import { removeVaultPeople, shareVaultCollections } from './people/peopleChanges'
import { readVaultCollections } from './vaultCollections'
import { readAllVaultItems, readOwnVaultKeys } from './vaultData'

afterEach(lockVault)

it('lets a colleague read what is shared with them until they are removed, and all others go on', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const collectionId = crypto.randomUUID()
  const passphrase = 'kiln harbour lantern oak'

  /** At their own desk, with the vault unlocked. */
  const actAs = async ({ email, password, userId }: typeof people.owner) => {
    await backendClient.auth.signInWithPassword({ email, password })
    const owner = { workspaceId, userId }
    const keys = await readOwnVaultKeys(workspaceId, userId)
    if (keys) {
      expect(await unlockVault(owner, keys, 'another one')).toBe(false)
      expect(await unlockVault(owner, keys, passphrase)).toBe(true)
    } else await createVault(owner, passphrase)
    await openCollectionKeys(await readVaultCollections(workspaceId))
  }
  const read = async () => {
    const rows = await readAllVaultItems(collectionId)
    return Promise.all(
      rows.map((row) =>
        withPresentKey(collectionId, (key) => decryptItem(key, { workspaceId, collectionId, id: row.id }, row)),
      ),
    )
  }
  const share = () =>
    shareVaultCollections(people.editor.userId, [{ id: collectionId, level: 'use' }], async () => false)

  await actAs(people.owner)
  await createVaultCollection(collectionId, 'Sales tools')
  const payload = { password: ' a secret ' }
  const item = { id: crypto.randomUUID(), name: 'Portal', itemType: 'login' as const, isFavorite: false, payload }
  await addVaultItems(collectionId, [item])
  // Before the colleague has a vault.
  await share()

  await actAs(people.editor)
  expect(await read()).toEqual([])
  await actAs(people.owner)
  await share()
  await actAs(people.editor)
  expect(await read()).toEqual([payload])

  await actAs(people.owner)
  const [before] = await readAllVaultItems(collectionId)
  await removeVaultPeople(collectionId, [people.editor.userId])
  expect(await read()).toEqual([payload])
  // The page still shows the item as it was with the former key.
  await changeVaultItem(before!, payload, { ...item, payload: { password: 'a new one' } })
  expect(await read()).toEqual([{ password: 'a new one' }])
  const late = changeVaultItem(before!, payload, { ...item, payload: { password: 'another' } })
  await expect(late).rejects.toThrow('A colleague has changed this in the meantime')

  await actAs(people.editor)
  expect(await readVaultCollections(workspaceId)).toEqual([])
  expect(await readAllVaultItems(collectionId)).toEqual([])
}, 120_000)
