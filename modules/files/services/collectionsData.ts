/*
 * Reads and changes collections through a single backend function, `dam-collection-operations`,
 * which is told by an operation name what to do. Changes go through one mutation that translates
 * each kind of change into one or more calls, and then marks the collections and their files as
 * stale, even after a failure. The two audience functions convert between the form used by the
 * interface and the fields that are sent.
 */
import { queryOptions, useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'
import type { Audience } from '~/shared/people/VisibleTo'

export type AssetCollection = NonNullable<FunctionAnswer<'dam-collection-operations'>['collections']>[number]

const ask = (operation: string, workspaceId: string, more: object = {}) =>
  callFunction('dam-collection-operations', { operation, workspace_id: workspaceId, ...more })

/** The collections that the person may see, the last changed first. */
export const collectionsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['collections', workspaceId],
    queryFn: () =>
      callFunction('dam-collection-operations', { operation: 'list', workspace_id: workspaceId }, 'collections'),
    enabled: workspaceId !== '',
  })

/**
 * Three choices fit into two fields: `me` becomes private, while `groups` and `everyone` both
 * become shared and differ only in whether group ids are listed.
 */
const sentAudience = ({ who, groupIds }: Audience) => ({
  visibility: who === 'me' ? 'private' : 'shared',
  shared_with_groups: who === 'groups' ? groupIds : [],
})

/**
 * The reverse reading: a shared collection with two group ids is for `groups`, one with an empty
 * list is for `everyone`.
 */
export const audienceOf = ({ visibility, shared_with_groups }: AssetCollection): Audience => ({
  who: visibility === 'private' ? 'me' : shared_with_groups.length > 0 ? 'groups' : 'everyone',
  groupIds: shared_with_groups,
})

type Change =
  | { operation: 'create'; id: string; name: string; audience: Audience; assetIds?: string[] }
  | { operation: 'update'; id: string; name?: string; audience?: Audience }
  | { operation: 'delete'; id: string }
  | { operation: 'add_items' | 'remove_items'; id: string; assetIds: string[] }

async function carryOut(workspaceId: string, change: Change): Promise<void> {
  const of = { collection_id: change.id }
  switch (change.operation) {
    case 'create':
      // The caller supplies the id, so files can be added under it right after. The collection has
      // to exist first, hence one call after the other.
      await ask('create', workspaceId, { id: change.id, name: change.name, ...sentAudience(change.audience) })
      if (change.assetIds?.length) await ask('add_items', workspaceId, { ...of, asset_ids: change.assetIds })
      return
    case 'update':
      // Name and audience are separate calls, and either may be left out. If the second fails, the
      // first has already taken effect, which the refresh after failures brings to light.
      if (change.name) await ask('rename', workspaceId, { ...of, name: change.name })
      if (change.audience) await ask('update_visibility', workspaceId, { ...of, ...sentAudience(change.audience) })
      return
    case 'delete':
      await ask('delete', workspaceId, of)
      return
    // Adding and removing files share this branch, because their operation names are sent on
    // unchanged.
    default:
      await ask(change.operation, workspaceId, { ...of, asset_ids: change.assetIds })
  }
}

export function useCollectionChanges(workspaceId: string) {
  const { t } = useTranslation('files')
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: (change: Change) => carryOut(workspaceId, change),
    onSettled: () => {
      for (const list of ['collections', 'collection-files']) void queryClient.invalidateQueries({ queryKey: [list] })
    },
    meta: { failureTitle: t('collectionNotChanged', 'The collection could not be changed') },
  })
}
