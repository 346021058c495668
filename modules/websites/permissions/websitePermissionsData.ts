import { useQuery } from '@tanstack/react-query'
import { isId } from '~/packages/core/isId'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import type { WebsiteTemplatePermissions } from './websitePermissions'

const locked: WebsiteTemplatePermissions = { _locked: true }
const tables = ['public_website_templates', 'workspace_website_templates'] as const

const recordOf = (value: Json | undefined): WebsiteTemplatePermissions | null =>
  value && typeof value === 'object' && !Array.isArray(value) ? (value as WebsiteTemplatePermissions) : null

const rowOf = (table: (typeof tables)[number], template: string) =>
  backendClient
    .from(table)
    .select('permissions, content_storage_key')
    .eq(isId(template) ? 'id' : 'slug', template)
    .limit(1)
    .maybeSingle()

/** The rules that lie with the content of a template; locked where that can't be read. */
export async function readTemplatePermissionsFromContent(template: string): Promise<WebsiteTemplatePermissions | null> {
  let key: string | null | undefined
  for (const table of tables) {
    // oxlint-disable-next-line no-await-in-loop -- the second is asked only where the first knows nothing
    key ||= (await rowOf(table, template)).data?.content_storage_key
  }
  if (!key) return null
  const { data, error } = await backendClient.storage.from('design-content').download(key)
  if (error || !data) return locked
  try {
    return recordOf(jsonObject(jsonObject(JSON.parse(await data.text())).designMetadata).permissions)
  } catch {
    return locked
  }
}

async function readPermissions(template: string): Promise<WebsiteTemplatePermissions | null> {
  let found: WebsiteTemplatePermissions | null = null
  let hasFailed = false
  for (const table of tables) {
    // oxlint-disable-next-line no-await-in-loop
    const { data, error } = await rowOf(table, template)
    hasFailed ||= Boolean(error)
    const record = recordOf(data?.permissions)
    if (record && !record._locked) return record
    found ??= record
  }
  // Without an answer there may be rules all the same.
  if (hasFailed) throw new Error('The rules of the template could not be read')
  const inContent = await readTemplatePermissionsFromContent(template)
  return inContent && !inContent._locked ? inContent : (found ?? inContent)
}

/** The rules of the template that a site was made from. As long as they can't be read, it counts as locked. */
export function useWebsiteTemplatePermissions(template: string | null | undefined) {
  const query = useQuery({
    queryKey: ['website-page-templates', template, 'permissions'],
    queryFn: () => readPermissions(template ?? ''),
    enabled: Boolean(template),
    staleTime: 300_000,
  })
  const { data, error, isLoading, refetch } = query
  return { permissions: error && !data ? locked : (data ?? null), isLoading, error, refetch }
}
