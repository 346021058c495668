import type { Json } from '~/packages/db/database.types'
import type { OmnarSession } from '~/packages/db/omnarSession'

export type EnabledApp = { app_id: string; config: Json }

/** One workspace of the person, as the identity service describes it. */
export type ContextMembership = {
  tenant_id: string
  tenant_name: string
  role: string
  status: string
  permissions: string[]
  capabilities: { can_edit_profile: boolean; can_share_card: boolean }
  branding: { primary_color: string; brand_name?: string; logo_url?: string | null; favicon_url?: string | null }
  card_config: Json
  profile_schema: Json[]
  enabled_apps: EnabledApp[]
  feature_flags: { [flag: string]: boolean }
  feature_visibility: { [feature: string]: boolean }
  connections: Json
  webhook_count: number
}

const profileFields = [
  'business_name',
  'industry',
  'website_url',
  'logo_url',
  'phone',
  'job_title',
  'bio',
  'company',
  'linkedin_url',
  'twitter_url',
  'instagram_url',
  'facebook_url',
  'meeting_link',
] as const

export type ContextUser = Record<(typeof profileFields)[number], string | null> & {
  user_id: string
  display_name: string
  email: string
  avatar_url: string | null
  onboarding_completed: boolean
}

export type UserSettings = {
  show_read_receipts: boolean
  share_read_receipts: boolean
  preferred_currency: string
  timezone: string | null
  locale: string | null
  date_format: string | null
  time_format: string | null
  first_day_of_week: number | null
  presence_status: string
  preferred_theme: string
}

/** The person as the identity service knows them, for one workspace. */
export type OmnarContext = {
  user: ContextUser
  user_settings: UserSettings
  digital_card: Json
  notification_preferences: Json[]
  /** Runs the platform. */
  is_omnar_admin: boolean
  /** What the person's role on the platform opens, "*" for all of it. */
  operator_areas: string[]
  /** Addresses of the console that are hidden from them. */
  hidden_sections?: string[]
  memberships: ContextMembership[]
  current_tenant?: ContextMembership
  /** Ids of the apps that the person may open. */
  apps_accessibility: string[]
  /** Made in the page, because the service could not be asked. */
  __stub?: true
  /** The workspace is closed to the person: asked again, the service says the same. */
  __refused?: true
}

/** What can be said of the person without the identity service. It grants nothing. */
export function buildStubContext(session: OmnarSession): OmnarContext {
  const current: ContextMembership = {
    tenant_id: session.tenant_id,
    tenant_name: session.tenant_name ?? '',
    role: session.role || 'admin',
    status: 'active',
    permissions: [],
    capabilities: { can_edit_profile: true, can_share_card: true },
    branding: { primary_color: '#6366f1' },
    card_config: null,
    profile_schema: [],
    enabled_apps: [],
    feature_flags: {},
    feature_visibility: {},
    connections: null,
    webhook_count: 0,
  }
  const noProfile = Object.fromEntries(profileFields.map((field) => [field, null])) as Record<
    (typeof profileFields)[number],
    null
  >
  return {
    user: {
      ...noProfile,
      user_id: session.user_id,
      display_name: session.display_name,
      email: session.email,
      avatar_url: session.avatar_url ?? null,
      onboarding_completed: false,
    },
    user_settings: {
      show_read_receipts: true,
      share_read_receipts: true,
      preferred_currency: 'usd',
      timezone: null,
      locale: null,
      date_format: null,
      time_format: null,
      first_day_of_week: null,
      presence_status: 'online',
      preferred_theme: 'system',
    },
    digital_card: null,
    notification_preferences: [],
    is_omnar_admin: false,
    operator_areas: [],
    memberships: session.tenant_id ? [current] : [],
    current_tenant: session.tenant_id ? current : undefined,
    apps_accessibility: [],
    __stub: true,
  }
}

/** A row of the workspace's apps after a change; for a deletion the row that is gone. */
export type AppChange = { app_id?: string; enabled?: unknown; isDeleted: boolean }

/** The context with one app switched on or off, before the service says so itself. */
export function withAppChange(context: OmnarContext, change: AppChange): OmnarContext {
  const current = context.current_tenant
  if (!current || !change.app_id) return context
  const known = current.enabled_apps.find((app) => app.app_id === change.app_id)
  const others = current.enabled_apps.filter((app) => app !== known)
  const isOn = !change.isDeleted && change.enabled === true
  const enabled_apps = isOn ? [...others, known ?? { app_id: change.app_id, config: {} }] : others
  const isCurrent = (membership: ContextMembership) => membership.tenant_id === current.tenant_id
  return {
    ...context,
    current_tenant: { ...current, enabled_apps },
    memberships: context.memberships.map((one) => (isCurrent(one) ? { ...one, enabled_apps } : one)),
  }
}
