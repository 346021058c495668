import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { literal } from '~/shared/records/filters'
import type { Option } from '~/shared/ui/options'
import { linkKey, type LinkedContentRef } from './linkedContent'

async function readLinked({ kind, id }: LinkedContentRef, signal: AbortSignal): Promise<LinkedContentRef | null> {
  switch (kind) {
    case 'asset': {
      const read = backendClient
        .from('assets')
        .select('name, type, thumbnail_url, web_edit_url, metadata')
        .eq('id', id)
        .abortSignal(signal)
      return { kind, id, entity: (await read.maybeSingle().throwOnError()).data }
    }
    case 'page': {
      const read = backendClient.from('pages').select('title, icon, cover_image_url').eq('id', id).abortSignal(signal)
      return { kind, id, entity: (await read.maybeSingle().throwOnError()).data }
    }
    case 'contact': {
      const read = backendClient.from('hub_contacts').select('full_name, email, avatar_url').eq('id', id)
      return { kind, id, entity: (await read.abortSignal(signal).maybeSingle().throwOnError()).data }
    }
    case 'company': {
      const read = backendClient.from('hub_companies').select('name, logo_url').eq('id', id).abortSignal(signal)
      return { kind, id, entity: (await read.maybeSingle().throwOnError()).data }
    }
    case 'deal': {
      const read = backendClient.from('hub_deals').select('name').eq('id', id).abortSignal(signal)
      return { kind, id, entity: (await read.maybeSingle().throwOnError()).data }
    }
    case 'recording': {
      const read = backendClient.from('notetaker_transcriptions').select('title').eq('id', id).abortSignal(signal)
      return { kind, id, entity: (await read.maybeSingle().throwOnError()).data }
    }
    case 'campaign': {
      const read = backendClient.from('hub_email_campaigns').select('name').eq('id', id).abortSignal(signal)
      return { kind, id, entity: (await read.maybeSingle().throwOnError()).data }
    }
  }
}

/** What there is to show of linked content whose record is not at hand. */
export function linkedContentQuery(content: LinkedContentRef | null) {
  return queryOptions({
    queryKey: ['linked-content-preview', content?.kind, content?.id],
    queryFn: ({ signal }) => (content ? readLinked(content, signal) : null),
    enabled: content !== null && content.entity === null,
    staleTime: 60_000,
  })
}

/** Files, pages and campaigns by a part of their names; without a text those changed last. */
export async function findLinkable(workspaceId: string, text: string, signal: AbortSignal): Promise<Option[]> {
  const pattern = `%${literal(text.trim())}%`
  const [files, pages, campaigns] = await Promise.all([
    backendClient
      .rpc('files_outside_trash', { p_workspace_id: workspaceId })
      .select('id, name')
      .ilike('name', pattern)
      .order('updated_at', { ascending: false })
      .limit(6)
      .abortSignal(signal)
      .throwOnError(),
    backendClient
      .from('pages')
      .select('id, title')
      .eq('workspace_id', workspaceId)
      .is('deleted_at', null)
      .ilike('title', pattern)
      .order('updated_at', { ascending: false })
      .limit(6)
      .abortSignal(signal)
      .throwOnError(),
    backendClient
      .from('hub_email_campaigns')
      .select('id, name')
      .eq('workspace_id', workspaceId)
      .ilike('name', pattern)
      .order('updated_at', { ascending: false })
      .limit(6)
      .abortSignal(signal)
      .throwOnError(),
  ])
  return [
    ...files.data.map(({ id, name }) => ({ value: linkKey({ kind: 'asset', id }), label: name })),
    ...pages.data.map(({ id, title }) => ({ value: linkKey({ kind: 'page', id }), label: title ?? '' })),
    ...campaigns.data.map(({ id, name }) => ({ value: linkKey({ kind: 'campaign', id }), label: name })),
  ]
}
