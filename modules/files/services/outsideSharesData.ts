import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { deleteRow } from '~/shared/records/changeRow'
import type { ShareGrant } from '~/shared/sharing/recipients'
import type { SharedThing } from './shareLinksData'

/** Somebody outside who was given a file or folder, with the link that is theirs. */
export type OutsideShare = ShareGrant & { isExternal: true; linkId: string | null; invitedAt: string }

type Row = {
  id: string
  shared_with_email: string
  permission: string | null
  created_at: string
  share_link_id?: string | null
}

const toShare = ({
  id,
  shared_with_email: email,
  permission,
  created_at,
  share_link_id = null,
}: Row): OutsideShare => ({
  id,
  principal: { kind: 'email', name: email, email },
  role: permission === 'edit' ? 'editor' : 'viewer',
  isExternal: true,
  linkId: share_link_id,
  invitedAt: created_at,
})

/** Whom a thing was given outside, the last first. */
export async function fetchExternalShareRows(type: string, id: string, signal?: AbortSignal): Promise<OutsideShare[]> {
  const rows = backendClient
    .from('external_shares')
    .select('id, shared_with_email, permission, created_at, share_link_id')
    .match({ resource_type: type, resource_id: id })
    .order('created_at', { ascending: false })
  return (await (signal ? rows.abortSignal(signal) : rows).throwOnError()).data.map(toShare)
}

export const outsideSharesQuery = ({ type, id }: SharedThing) =>
  queryOptions({
    queryKey: ['file-links', id, 'outside'],
    queryFn: ({ signal }) => fetchExternalShareRows(type, id, signal),
  })

type NewShare = { thing: SharedThing; email: string; role: string; message?: string }

/** Gives a thing to an address outside, by a link of its own. Whoever has it already keeps both. */
export async function addExternalShare({ thing, email, role, message }: NewShare): Promise<OutsideShare> {
  const asked = {
    p_resource_type: thing.type,
    p_resource_id: thing.id,
    p_email: email,
    p_message: message,
    p_permission: role === 'editor' ? 'edit' : 'view',
  }
  return toShare((await backendClient.rpc('share_outside', asked).throwOnError()).data)
}

export const tellOfShare = (share_id: string) => callFunction('send-share-notification', { share_id })

/** Takes a share back. Its link closes with it. */
export const endExternalShare = (id: string) => deleteRow('external_shares', id)
