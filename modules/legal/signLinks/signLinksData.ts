import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import { storedList } from '~/modules/legal/services/signing/storedList'
import type { EnvelopeField, EnvelopePage } from '~/packages/core/signing/envelopeFields'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { literal } from '~/shared/records/filters'
import { readListPage } from '~/shared/records/listPageQuery'
import type { ListState } from '~/shared/records/recordList'
import { requireChanged } from '~/shared/records/requireChanged'

/** All that shows links or their entries. */
export const signLinkQueries = ['signlinks', 'signlink', 'signlink-counts', 'signlink-entries']

const listed = 'id, name, access_link, published_at, unpublished_at, expires_at, created_at, created_by' as const

async function readPage(workspaceId: string, { search, sort, page }: ListState, signal: AbortSignal) {
  let found = backendClient
    .from('inkvalor_powerforms')
    .select(listed)
    .eq('workspace_id', workspaceId)
    .neq('status', 'archived')
  if (search.trim()) found = found.ilike('name', `%${literal(search.trim())}%`)
  return readListPage(found, { sort, page }, signal)
}

export type ListedSignLink = Awaited<ReturnType<typeof readPage>>['data'][number]

export const signLinksQuery = (workspaceId: string, state: ListState) =>
  queryOptions({
    queryKey: ['signlinks', workspaceId, state],
    queryFn: ({ signal }) => readPage(workspaceId, state, signal),
    enabled: workspaceId !== '',
    placeholderData: keepPreviousData,
  })

export type EntryCounts = { entry_count: number; completed_count: number }

/** How many have begun and completed each link, by one question for all. Links whose entries others manage are missing. */
export const signLinkCountsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['signlink-counts', workspaceId],
    queryFn: async ({ signal }) => {
      const counted = backendClient.rpc('count_sign_link_entries', { p_workspace_id: workspaceId })
      const { data } = await counted.abortSignal(signal).throwOnError()
      return new Map<string, EntryCounts>(data.map(({ powerform_id, ...counts }) => [powerform_id, counts]))
    },
    enabled: workspaceId !== '',
  })

const [html, pdf] = ['html', 'pdf'] as const

async function readSignLink(id: string, signal?: AbortSignal) {
  let found = backendClient
    .from('inkvalor_powerforms')
    .select(
      `${listed}, workspace_id, description, status, content_format, content_html, pdf_url, pdf_pages, fields, styling,
       landing_page_settings, edited_at, updated_at`,
    )
    .eq('id', id)
  if (signal) found = found.abortSignal(signal)
  const { data } = await found.maybeSingle().throwOnError()
  return (
    data && {
      ...data,
      content_format: data.content_format === 'html' ? html : pdf,
      fields: storedList<EnvelopeField>(data.fields),
      pdf_pages: data.pdf_pages && storedList<EnvelopePage>(data.pdf_pages),
      landing_page_settings: jsonObject(data.landing_page_settings),
    }
  )
}

export type SignLink = NonNullable<Awaited<ReturnType<typeof readSignLink>>>

export const signLinkQuery = (id: string) =>
  queryOptions({
    queryKey: ['signlink', id],
    queryFn: ({ signal }) => readSignLink(id, signal),
    enabled: id !== '',
  })

export async function fetchSignLink(id: string): Promise<SignLink> {
  const found = await readSignLink(id)
  if (!found) throw new Error('This SignLink no longer exists')
  return found
}

type Columns = Database['public']['Tables']['inkvalor_powerforms']

/** The same id makes the same link, however often it is asked for. */
export async function createSignLink(values: Columns['Insert'] & { id: string }): Promise<void> {
  await backendClient.from('inkvalor_powerforms').upsert(values).throwOnError()
}

/** Writes the given columns, whatever others have changed meanwhile in the rest. */
export async function changeSignLink(id: string, values: Columns['Update']): Promise<void> {
  const changed = backendClient.from('inkvalor_powerforms').update(values).eq('id', id).select('id')
  requireChanged((await changed.throwOnError()).data)
}

/**
 * Writes the document as long as nobody has changed the link since `updated_at`. Answers the time of this change, on which the
 * next one is based.
 */
export async function saveSignLink(
  { id, updated_at }: Pick<SignLink, 'id' | 'updated_at'>,
  values: Columns['Update'],
): Promise<string> {
  const changed = backendClient.from('inkvalor_powerforms').update(values).eq('id', id).eq('updated_at', updated_at)
  const { data } = await changed.select('updated_at').throwOnError()
  const [saved] = data
  if (saved) return saved.updated_at
  const words = translations.t('esignature:signLinkNewer', 'This SignLink was changed in another window')
  throw Object.assign(new Error(words), { hint: 'newer' })
}

/** In which all files of a link lie. */
export const signLinkFolder = ({ id, workspace_id }: Pick<SignLink, 'id' | 'workspace_id'>) =>
  `${workspace_id}/inkvalor_powerforms/${id}`

const listedEntry = 'id, signer_name, signer_email, status, created_at, completed_at' as const

async function readEntries(id: string, { search, sort, page }: ListState, signal: AbortSignal) {
  let found = backendClient.from('inkvalor_powerform_submissions').select(listedEntry).eq('powerform_id', id)
  if (search.trim()) {
    const words = `%${literal(search.trim()).replaceAll(/[,()"]/g, ' ')}%`
    found = found.or(`signer_name.ilike.${words},signer_email.ilike.${words}`)
  }
  return readListPage(found, { sort, page }, signal)
}

export type ListedEntry = Awaited<ReturnType<typeof readEntries>>['data'][number]

export const entriesQuery = (id: string, state: ListState) =>
  queryOptions({
    queryKey: ['signlink-entries', id, state],
    queryFn: ({ signal }) => readEntries(id, state, signal),
    placeholderData: keepPreviousData,
  })

async function readEntry(id: string, signal: AbortSignal) {
  const { data } = await backendClient
    .from('inkvalor_powerform_submissions')
    .select(
      `${listedEntry}, powerform_id, consent_at, verified_at, timezone, device_info, answers,
       version:sign_link_versions(name, fields), link:inkvalor_powerforms(name),
       events:sign_link_events(id, event_type, description, person_name, created_at)`,
    )
    .eq('id', id)
    .order('created_at', { referencedTable: 'events', ascending: false })
    .abortSignal(signal)
    .maybeSingle()
    .throwOnError()
  return (
    data && {
      ...data,
      name: data.version?.name ?? data.link.name,
      fields: storedList<EnvelopeField>(data.version?.fields ?? []),
      answers: jsonObject(data.answers),
    }
  )
}

export type SignLinkEntry = NonNullable<Awaited<ReturnType<typeof readEntry>>>

export const entryQuery = (id: string) =>
  queryOptions({
    queryKey: ['signlink-entries', 'one', id],
    queryFn: ({ signal }) => readEntry(id, signal),
    enabled: id !== '',
  })
