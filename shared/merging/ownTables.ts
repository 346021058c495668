import features from 'virtual:features/projects'
import { translations } from '~/packages/core/translations'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import type { ProjectTable } from '~/shared/nav/feature'
import { literal } from '~/shared/records/filters'
import type { Option } from '~/shared/ui/options'
import { type MergeTable, tableOfLines } from './mergeTable'

/** Lists of contacts and segments, by their names. */
export const audiencesQuery = (workspaceId: string) =>
  backendQuery(['audiences', workspaceId, 'to write to'], () =>
    backendClient
      .rpc('audiences', { p_workspace_id: workspaceId }, { get: true })
      .select('id, kind, name, filter_criteria')
      .order('name')
      .order('id'),
  )
export type Audience = AnswerOf<typeof audiencesQuery>[number]

const columns =
  'id, first_name, last_name, full_name, email, phone, mobile, job_title, city, state, country, company:hub_companies(name)'

/** Everybody, or the members of a list or segment, as far as the person may read them. */
export async function readContacts(workspaceId: string, audience?: Audience): Promise<MergeTable> {
  const { t } = translations
  const criteria = audience?.kind === 'list' ? { lists: ['in_any', audience.id] } : (audience?.filter_criteria ?? {})
  const conditions = { p_workspace_id: workspaceId, p_criteria: JSON.stringify(criteria) }
  const people = await fetchAllRows(() =>
    backendClient.rpc('filter_contacts', conditions, { get: true }).select(columns).order('full_name').order('id'),
  )
  const heading = [
    t('common:merge.contact.firstName', 'First name'),
    t('common:merge.contact.lastName', 'Last name'),
    t('common:merge.contact.name', 'Name'),
    t('common:merge.contact.company', 'Company'),
    t('common:merge.contact.jobTitle', 'Job title'),
    t('common:merge.contact.email', 'Email'),
    t('common:merge.contact.phone', 'Phone'),
    t('common:merge.contact.city', 'City'),
    t('common:merge.contact.state', 'State or region'),
    t('common:merge.contact.country', 'Country'),
  ]
  const lines = people.map((one) =>
    [
      one.first_name,
      one.last_name,
      one.full_name,
      one.company?.name,
      one.job_title,
      one.email,
      one.phone || one.mobile,
      one.city,
      one.state,
      one.country,
    ].map((value) => value ?? ''),
  )
  return tableOfLines([heading, ...lines])
}

/** Workbooks by their names, those that somebody worked on last first. */
export async function findWorkbooks(workspaceId: string, text: string, signal: AbortSignal): Promise<Option[]> {
  const { data } = await backendClient
    .from('studio_projects')
    .select('id, name')
    .eq('workspace_id', workspaceId)
    .eq('kind', 'sheet')
    .is('trashed_at', null)
    .ilike('name', `%${literal(text)}%`)
    .order('updated_at', { ascending: false })
    .order('id')
    .limit(20)
    .abortSignal(signal)
    .throwOnError()
  return data.flatMap(({ id, name }) => (id ? [{ value: id, label: name ?? '' }] : []))
}

/** The sheets of a workbook that hold anything. */
export async function readWorkbook(id: string): Promise<ProjectTable[]> {
  const offer = features.flatMap(({ projects = [] }) => projects).find(({ kinds }) => kinds.includes('sheet'))
  const read = await offer?.tables?.()
  const tables = (await read?.(id)) ?? []
  return tables.filter(({ lines }) => lines.length > 0)
}
