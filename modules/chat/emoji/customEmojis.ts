import { queryOptions, useQuery } from '@tanstack/react-query'
import { deleteRow } from '~/shared/records/changeRow'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { forbidden } from '~/packages/core/errors/forbidden'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'

export type CustomEmoji = {
  id: string
  name: string
  image_url: string
  pack: { id: string; name: string } | null
  created_by: string | null
}

const bucket = 'home-assets'
/** They are shown small, and many at once. */
export const largestEmoji = 256 * 1024

export const customEmojisQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['chat-emojis', workspaceId],
    queryFn: async (): Promise<CustomEmoji[]> => {
      const rows = () =>
        backendClient
          .from('chat_custom_emojis')
          .select('id, name, storage_key, created_by, pack:chat_emoji_packs(id, name)')
          .eq('workspace_id', workspaceId)
          .order('name')
      const files = backendClient.storage.from(bucket)
      return (await fetchAllRows(rows)).map(({ storage_key, ...emoji }) => ({
        ...emoji,
        image_url: files.getPublicUrl(storage_key).data.publicUrl,
      }))
    },
    staleTime: 5 * 60_000,
    enabled: workspaceId !== '',
  })

const none: CustomEmoji[] = []

/** The signs that the workspace has made for itself. */
export const useCustomEmojis = (): CustomEmoji[] => useQuery(customEmojisQuery(useWorkspaceId())).data ?? none

/** What stands between the colons: "Kiln Open.png" becomes "kiln_open". */
export const emojiNameOf = (text: string): string =>
  text
    .replace(/\.\w{1,5}$/, '')
    .split('/')
    .at(-1)!
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .toLowerCase()
    .replace(/[^a-z0-9+-]+/g, '_')
    .replace(/^_+|_+$/g, '')
    .slice(0, 40)

type NewEmoji = { name: string; file: Blob }

/** Adds signs, of which some may belong to a pack. One whose name is taken gets the new picture's row refused. */
export async function addEmojis(workspaceId: string, emojis: NewEmoji[], pack?: string): Promise<void> {
  let pack_id: string | undefined
  if (pack) {
    const row = { workspace_id: workspaceId, name: pack }
    pack_id = (await backendClient.from('chat_emoji_packs').insert(row).select('id').single().throwOnError()).data.id
  }
  const rows = await Promise.all(
    emojis.map(async ({ name, file }) => {
      const ending = file.type.split('/')[1]?.replace(/\W.*/, '') ?? 'png'
      const storage_key = `${workspaceId}/chat-emojis/${crypto.randomUUID()}.${ending}`
      const { error } = await backendClient.storage.from(bucket).upload(storage_key, file, { contentType: file.type })
      if (error) throw error
      return { workspace_id: workspaceId, name, storage_key, pack_id }
    }),
  )
  await backendClient.from('chat_custom_emojis').insert(rows).throwOnError()
}

/** Removes signs, and their pictures after them. Those of others stay, which is told as a failure. */
async function removeWhere(column: 'id' | 'pack_id', id: string): Promise<void> {
  const rows = backendClient.from('chat_custom_emojis').delete().eq(column, id)
  const { data } = await rows.select('storage_key').throwOnError()
  if (data.length === 0) throw forbidden()
  await backendClient.storage.from(bucket).remove(data.map(({ storage_key }) => storage_key))
}

export const removeEmoji = (id: string): Promise<void> => removeWhere('id', id)

/** Removes a pack with all its signs. */
export async function removePack(id: string): Promise<void> {
  await removeWhere('pack_id', id)
  await deleteRow('chat_emoji_packs', id)
}
