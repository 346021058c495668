import type { VaultCollection } from '~/modules/legal/vault/vaultCollections'
import type { VaultPerson } from '~/modules/legal/vault/vaultData'
import type { VaultLevel } from './peopleChanges'

export const levelOf = (level: string): VaultLevel => (level === 'manage' ? 'manage' : 'use')

export type Waiting = { userId: string; places: { id: string; level: VaultLevel; name: string }[] }

/** Who has a vault by now and waits to be let in, with all the collections where the person can do that. */
export function waitingPeople(
  collections: VaultCollection[],
  people: VaultPerson[],
  haveVault: ReadonlySet<string>,
): Waiting[] {
  const managed = new Map(collections.filter((one) => one.may_manage).map(({ id, name }) => [id, name]))
  const found = new Map<string, Waiting>()
  for (const { user_id: userId, collection_id: id, level, has_key, is_here } of people) {
    const name = managed.get(id)
    if (name === undefined || has_key || !is_here || !haveVault.has(userId)) continue
    const waiting = found.get(userId) ?? { userId, places: [] }
    waiting.places.push({ id, level: levelOf(level), name })
    found.set(userId, waiting)
  }
  return [...found.values()]
}

/** The collections of the person with the people in them who have left the workspace. */
export function leaversOf(collections: VaultCollection[], people: VaultPerson[]): Map<string, string[]> {
  const leavers = new Map<string, string[]>()
  for (const { id } of collections.filter((one) => one.may_manage)) {
    const gone = people.filter((one) => one.collection_id === id && !one.is_here).map((one) => one.user_id)
    if (gone.length > 0) leavers.set(id, gone)
  }
  return leavers
}
