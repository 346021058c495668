/*
 * Reads and writes permission profiles in the database, and records where they were applied. Rows
 * have snake_case columns with JSON in them, the rest of the program uses camelCase objects;
 * toPermissionProfile and columnsOf translate between the two. profilesQuery gives the list to
 * React Query, and the writing functions leave it to their callers to invalidate that list.
 */
import type { MergeMode } from '~/packages/core/templates/rules/applyPermissionProfile'
import type { ElementRule, ProfileBody, RuleMap } from '~/packages/core/templates/rules/profileBody'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database, Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { changeRow, deleteRow } from '~/shared/records/changeRow'

type Row = Database['public']['Tables']['template_permission_profiles']['Row']

export type TemplatePermissionProfile = ProfileBody & {
  id: string
  workspaceId: string
  name: string
  description: string | null
  appliesTo: string[]
  version: number
  createdBy: string | null
  createdAt: string
  updatedAt: string
}

/**
 * JSON columns can hold any shape, so element rules that are not an array become an empty list,
 * and a missing applies_to becomes one too. The casts check nothing inside: keys and values are
 * taken as they were stored.
 */
export const toPermissionProfile = (row: Row): TemplatePermissionProfile => ({
  id: row.id,
  workspaceId: row.workspace_id,
  name: row.name,
  description: row.description,
  projectPerms: jsonObject(row.project_perms) as RuleMap,
  defaultElementPerms: jsonObject(row.default_element_perms) as RuleMap,
  pagePerms: jsonObject(row.page_perms) as RuleMap,
  elementRules: Array.isArray(row.element_rules) ? (row.element_rules as unknown as ElementRule[]) : [],
  appliesTo: row.applies_to ?? [],
  version: row.version,
  createdBy: row.created_by,
  createdAt: row.created_at,
  updatedAt: row.updated_at,
})

/**
 * First part of the query key. SaveProfileDialog invalidates with the same pair of this and the
 * workspace id, so both must change together.
 */
export const profilesKey = 'template-permission-profiles'

/**
 * Sorted by name in the database, an order the toolbar relies on when it moves one profile to the
 * top.
 */
export const profilesQuery = (workspaceId: string) => ({
  ...backendQuery([profilesKey, workspaceId], () =>
    backendClient.from('template_permission_profiles').select('*').eq('workspace_id', workspaceId).order('name'),
  ),
  // The mapping sits in select, apart from the fetch, so the query function itself deals in plain
  // rows.
  select: (rows: Row[]) => rows.map(toPermissionProfile),
})

/**
 * The way back from toPermissionProfile, for the four rule columns alone. That is why
 * changeProfile can use it without touching name, description or version.
 */
const columnsOf = ({ projectPerms, defaultElementPerms, pagePerms, elementRules }: ProfileBody) => ({
  project_perms: projectPerms as Json,
  default_element_perms: defaultElementPerms as Json,
  page_perms: pagePerms as Json,
  element_rules: elementRules as unknown as Json,
})

type Saved = { id: string; workspaceId: string; name: string; body: ProfileBody }

/** Sent again, the request finds what it has made. */
export async function addProfile({ id, workspaceId, name, body }: Saved): Promise<void> {
  const row = { id, workspace_id: workspaceId, name, ...columnsOf(body) }
  // An upsert on the id: the first call inserts the row, and a repeat with the same id writes over
  // it. throwOnError is needed because the client otherwise returns a failure as a value, and the
  // mutation would count it as a success.
  await backendClient.from('template_permission_profiles').upsert(row).throwOnError()
}

export const changeProfile = (id: string, body: ProfileBody) =>
  changeRow('template_permission_profiles', id, columnsOf(body))

export const deleteProfile = (id: string) => deleteRow('template_permission_profiles', id)

export type Application = {
  workspaceId: string
  profileId?: string
  profileVersion?: number
  sourceTemplateId?: string
  targetTemplateIds: string[]
  mergeMode: MergeMode
  diffSummary: Record<string, number | boolean>
}

/**
 * A plain insert without an id of its own, so each call adds another record. Optional fields that
 * are undefined drop out of the JSON that is sent, which leaves those columns to the defaults of
 * the database.
 */
export async function recordApplication(application: Application): Promise<void> {
  const row = {
    workspace_id: application.workspaceId,
    profile_id: application.profileId,
    profile_version: application.profileVersion,
    source_template_id: application.sourceTemplateId,
    target_template_ids: application.targetTemplateIds,
    merge_mode: application.mergeMode,
    diff_summary: application.diffSummary,
  }
  await backendClient.from('template_profile_applications').insert(row).throwOnError()
}
