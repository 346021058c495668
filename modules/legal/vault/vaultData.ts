import { queryOptions } from '@tanstack/react-query'
import type { VaultUserKeys } from '~/packages/core/vault/vaultKeys'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Json } from '~/packages/db/database.types'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

function kdfOf(stored: Json): VaultUserKeys['kdf'] {
  const { alg, iterations, salt, iv } = jsonObject(stored)
  return { alg: jsonText(alg), iterations: Number(iterations), salt: jsonText(salt), iv: jsonText(iv) }
}

/** What the person's own vault opens with; null before there is one. */
export async function readOwnVaultKeys(workspaceId: string, userId: string): Promise<VaultUserKeys | null> {
  const { data } = await backendClient
    .from('vault_user_keys')
    .select('public_key, private_key_enc, kdf, fingerprint')
    .eq('workspace_id', workspaceId)
    .eq('user_id', userId)
    .throwOnError()
  const [row] = data
  if (!row) return null
  const { public_key: publicKey, private_key_enc: privateKeyEnc, kdf, fingerprint } = row
  return { publicKey, privateKeyEnc, kdf: kdfOf(kdf), fingerprint }
}

export const ownVaultKeysQuery = (workspaceId: string, userId: string) =>
  queryOptions({
    queryKey: ['vault-user-keys', workspaceId, userId],
    queryFn: () => readOwnVaultKeys(workspaceId, userId),
    enabled: workspaceId !== '' && userId !== '',
  })

export const storedVaultKeys = ({ publicKey, privateKeyEnc, kdf, fingerprint }: VaultUserKeys) => ({
  public_key: publicKey,
  private_key_enc: privateKeyEnc,
  kdf,
  fingerprint,
})

const readPeople = (workspaceId: string) => backendClient.rpc('list_vault_people', { p_workspace_id: workspaceId })

export const vaultPeopleQuery = (workspaceId: string) =>
  backendQuery(['vault-people', workspaceId], () => readPeople(workspaceId))

export const readVaultPeople = async (workspaceId: string) => (await readPeople(workspaceId).throwOnError()).data

export type VaultPerson = Awaited<ReturnType<typeof readVaultPeople>>[number]

const readPublicKeys = (workspaceId: string) =>
  backendClient.from('vault_public_keys').select('user_id, public_key').eq('workspace_id', workspaceId)

/** Of colleagues who have a vault. */
export const vaultPublicKeysQuery = (workspaceId: string) =>
  backendQuery(['vault-public-keys', workspaceId], () => readPublicKeys(workspaceId))

export async function readVaultPublicKeys(workspaceId: string): Promise<Map<string, string>> {
  const { data } = await readPublicKeys(workspaceId).throwOnError()
  return new Map(data.flatMap(({ user_id, public_key }) => (user_id && public_key ? [[user_id, public_key]] : [])))
}

const itemColumns =
  'id, workspace_id, collection_id, name, item_type, is_favorite, ciphertext, iv, key_version, password_updated_at'

/** Also those that were just deleted: a new key has to open them, too, until they are gone. */
export const readAllVaultItems = (collectionId: string) =>
  fetchAllRows(() =>
    backendClient.from('vault_items').select(itemColumns).eq('collection_id', collectionId).order('id'),
  )

export type VaultItemRow = Awaited<ReturnType<typeof readAllVaultItems>>[number]

export const vaultItemsQuery = (workspaceId: string, collectionId: string) =>
  queryOptions({
    queryKey: ['vault-items', workspaceId, collectionId],
    queryFn: () =>
      fetchAllRows(() =>
        backendClient
          .from('vault_items')
          .select(itemColumns)
          .eq('workspace_id', workspaceId)
          .eq('collection_id', collectionId)
          .is('deleted_at', null)
          .order('name')
          .order('id'),
      ),
    enabled: workspaceId !== '' && collectionId !== '',
  })

/** The newest 200 things that people did, in a collection or with their own vault. */
export const vaultAuditQuery = (workspaceId: string, collectionId?: string) =>
  backendQuery(['vault-audit', workspaceId, collectionId ?? null], () => {
    const rows = backendClient
      .from('vault_audit_log')
      .select('id, actor_id, action, collection_id, item_id, details, created_at')
      .eq('workspace_id', workspaceId)
    return (collectionId ? rows.eq('collection_id', collectionId) : rows)
      .order('created_at', { ascending: false })
      .limit(200)
  })

export type VaultEvent = {
  action: 'opened' | 'copied' | 'added' | 'imported' | 'changed' | 'deleted' | 'restored' | 'shared' | 'removed'
  collectionId?: string
  itemId?: string
  /** Never names or contents. */
  details?: { [name: string]: string | number }
}
