/*
 * Reads the caller's memberships with one query and shapes each row into the membership that the
 * context hands out. The query finds the person through auth.uid(), so it must run on a connection
 * that acts as the caller. Feature flags are read once and then evaluated for each workspace. What
 * a workspace has stored in its settings goes before the values from its columns.
 */
import type { Sql } from '~/backend/server/database/database'
import { isFeatureOn, type FeatureFlag } from '~/packages/core/rights/featureFlags'
import type { ContextMembership, EnabledApp } from '~/packages/core/workspace/omnarContext'
import type { Json } from '~/packages/db/database.types'

/**
 * The parts of the settings column that are used here. Any of them may be missing.
 */
type Settings = {
  branding?: { primary_color?: string; logo_url?: string; favicon_url?: string }
  card_config?: Json
  profile_schema?: Json[]
  feature_visibility?: { [feature: string]: boolean }
}

type Row = {
  tenant_id: string
  tenant_name: string
  role: string
  settings: Settings
  brand_name: string | null
  logo_url: string | null
  favicon_url: string | null
  primary_color: string | null
  enabled_apps: EnabledApp[]
  has_sales_mailbox: boolean
  has_older_work: boolean
}

/**
 * An aggregate over no rows is null, hence the fallback to an empty list of apps. In
 * has_older_work only the first condition is about the workspace. The others are about the person,
 * so one of them makes it true for all of their memberships. The coalesce around the token covers
 * one without user_metadata, where the test would give null.
 */
const query = `
  select m.workspace_id as tenant_id, w.name as tenant_name, m.role, w.settings,
    coalesce(w.brand_name, w.name) as brand_name, coalesce(w.brand_logo_url, w.logo_url) as logo_url,
    coalesce(w.brand_favicon_url, w.favicon_url) as favicon_url, w.brand_primary_color as primary_color,
    coalesce((select jsonb_agg(jsonb_build_object('app_id', a.app_id, 'config', coalesce(a.config, '{}')) order by a.app_id)
      from workspace_apps a where a.workspace_id = w.id and a.enabled), '[]') as enabled_apps,
    exists (select from workspace_department_mailboxes d where d.workspace_id = w.id and d.department = 'sales') as has_sales_mailbox,
    w.migrated_from_glimmora is not null or coalesce(auth.jwt() -> 'user_metadata' ?| array['from_glimmora', 'migrated_from_glimmora'], false)
      or exists (select from workspace_migration_requests r where r.user_id = auth.uid())
      or exists (select from legacy_design_imports i where i.user_id = auth.uid())
      or exists (select from legacy_asset_imports i where i.user_id = auth.uid()) as has_older_work
  from memberships m join workspaces w on w.id = m.workspace_id
  where m.user_id = auth.uid() order by m.created_at`

/** The colour of the application, for workspaces without one of their own. */
const ownColor = '#2843dc'

/**
 * Colours and pictures are taken from the settings, then from the columns: with '#111111' in the
 * settings and '#222222' in the row, the result is '#111111', and with neither it is ownColor. The
 * brand name comes from the row alone. The stored feature_visibility is spread last, so a
 * workspace that stores sales_intake as true shows it even without a mailbox for sales.
 */
function membershipOf(row: Row, flags: FeatureFlag[]): ContextMembership {
  const { tenant_id, tenant_name, role, settings, brand_name, enabled_apps } = row
  // These defaults stand in for missing keys only. A null that is stored in the settings stays
  // null.
  const { branding, card_config = null, profile_schema = [], feature_visibility = {} } = settings
  return {
    tenant_id,
    tenant_name,
    role,
    status: 'active',
    permissions: [],
    capabilities: { can_edit_profile: true, can_share_card: true },
    branding: {
      primary_color: branding?.primary_color ?? row.primary_color ?? ownColor,
      brand_name: brand_name ?? tenant_name,
      logo_url: branding?.logo_url ?? row.logo_url,
      favicon_url: branding?.favicon_url ?? row.favicon_url,
    },
    card_config,
    profile_schema,
    enabled_apps,
    feature_flags: Object.fromEntries(flags.map((flag) => [flag.key, isFeatureOn(flag, tenant_id)])),
    // Without a mailbox for sales nothing can come in there, and most people have nothing elsewhere to bring over.
    feature_visibility: {
      sales_intake: row.has_sales_mailbox,
      migration_history: row.has_older_work,
      ...feature_visibility,
    },
    connections: null,
    webhook_count: 0,
  }
}

/** The workspaces of whoever calls, the oldest membership first. */
export async function readContextMemberships(sql: Sql): Promise<ContextMembership[]> {
  const rows = await sql.query<Row>(query)
  // The flags are not tied to one workspace yet. membershipOf decides for each tenant whether a
  // flag is on.
  const flags = await sql.query<FeatureFlag>('select * from my_feature_flags()')
  return rows.map((row) => membershipOf(row, flags))
}
