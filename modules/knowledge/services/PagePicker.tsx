/*
 * Lets somebody search the pages of the current workspace by title and pick one, by giving
 * RecordPicker a search of its own. With isForAi the candidates come from the database function
 * pages_for_ai in place of the pages table.
 */
import type { ComponentProps } from 'react'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { literal } from '~/shared/records/filters'
import type { Option } from '~/shared/ui/options'
import { RecordPicker } from '~/shared/ui/RecordPicker'

type Props = {
  /** Leaves out what is kept out of AI. */
  isForAi?: boolean
} & Omit<ComponentProps<typeof RecordPicker>, 'find' | 'onCreate' | 'multiple' | 'value' | 'onChange'> & {
    value: Option | null
    onChange: (page: Option | null) => void
  }

async function findPages(workspaceId: string, isForAi: boolean, text: string, signal: AbortSignal): Promise<Option[]> {
  const wish = { p_workspace_id: workspaceId }
  // Both branches yield a query for id and title, so the filter, order and limit below serve
  // either.
  let found = isForAi
    ? backendClient.rpc('pages_for_ai', wish, { get: true }).select('id, title')
    : backendClient.from('pages').select('id, title').eq('workspace_id', workspaceId).is('deleted_at', null)
  if (text.trim()) found = found.ilike('title', `%${literal(text.trim())}%`)
  // Without typed words this offers the eight pages updated last.
  const { data } = await found.order('updated_at', { ascending: false }).limit(8).abortSignal(signal).throwOnError()
  return data.map(({ id, title }) => ({ value: id, label: title ?? '' }))
}

/** A page of the wiki. */
export function PagePicker({ isForAi = false, ...props }: Props) {
  const workspaceId = useWorkspaceId()
  return <RecordPicker {...props} find={(text, signal) => findPages(workspaceId, isForAi, text, signal)} />
}
