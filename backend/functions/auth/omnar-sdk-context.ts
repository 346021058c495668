import type { Sql } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import type { ContextUser, OmnarContext, UserSettings } from '~/packages/core/workspace/omnarContext'
import type { Json } from '~/packages/db/database.types'
import { readContextMemberships } from './identity/contextMemberships'

type Person = {
  user: ContextUser
  user_settings: UserSettings
  is_omnar_admin: boolean
  operator_areas: string[]
  hidden_sections: string[]
  preferences: Json[]
}

const personQuery = `
  select
    jsonb_build_object('user_id', p.user_id, 'display_name', coalesce(p.display_name, ''), 'email', coalesce(p.email, ''),
      'avatar_url', p.avatar_url, 'business_name', p.business_name, 'industry', p.industry, 'website_url', p.website_url,
      'logo_url', p.logo_url, 'phone', p.phone, 'job_title', p.job_title, 'bio', p.bio, 'company', p.company,
      'linkedin_url', p.linkedin_url, 'twitter_url', p.twitter_url, 'instagram_url', p.instagram_url,
      'facebook_url', p.facebook_url, 'meeting_link', p.meeting_link,
      'onboarding_completed', coalesce(p.onboarding_completed, false)) as user,
    jsonb_build_object('show_read_receipts', coalesce(p.show_read_receipts, true),
      'share_read_receipts', coalesce(p.share_read_receipts, true),
      'preferred_currency', lower(coalesce(p.preferred_currency, 'usd')), 'timezone', p.timezone, 'locale', p.locale,
      'date_format', p.date_format, 'time_format', p.time_format,
      'first_day_of_week', p.first_day_of_week, 'presence_status', coalesce(p.presence_status, 'online'),
      'preferred_theme', coalesce(p.preferred_theme, 'system')) as user_settings,
    is_operator() as is_omnar_admin, my_operator_areas() as operator_areas,
    my_hidden_sections() as hidden_sections,
    coalesce((select jsonb_agg(to_jsonb(n)) from notification_preferences n), '[]') as preferences
  from profiles p where p.user_id = auth.uid()`

/** Colleagues see who was here lately; an hour is exact enough for that. */
const noteVisit = `
  update memberships set last_active_at = now()
  where workspace_id = $1 and user_id = auth.uid() and coalesce(last_active_at, '-infinity') < now() - interval '1 hour'`

async function readDigitalCard(sql: Sql, workspaceId: string | undefined): Promise<Json> {
  const [row] = await sql.query<{ card: Json }>(
    `select to_jsonb(c) as card from digital_cards c where user_id = auth.uid() and is_active
     order by workspace_id = $1 desc nulls last, created_at limit 1`,
    [workspaceId],
  )
  return row?.card ?? null
}

export const servesVisits = true

/** The signed-in person, for one workspace: who they are, where they belong, and what is switched on there. */
export default edgeFunction(async ({ request, userId, asCaller }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const tenantId = new URL(request.url).searchParams.get('tenant_id')
  return asCaller(async (sql): Promise<OmnarContext> => {
    const [person] = await sql.query<Person>(personQuery)
    if (!person) throw new FunctionProblem(404, 'This account has no profile')
    const memberships = await readContextMemberships(sql)
    const current_tenant = memberships.find((membership) => membership.tenant_id === tenantId)
    if (tenantId && !current_tenant) throw new FunctionProblem(403, 'You do not belong to this workspace')
    if (current_tenant) await sql.query(noteVisit, [tenantId])
    const { preferences: notification_preferences, ...who } = person
    return {
      ...who,
      notification_preferences,
      digital_card: await readDigitalCard(sql, current_tenant?.tenant_id),
      memberships,
      current_tenant,
      apps_accessibility: current_tenant?.enabled_apps.map((app) => app.app_id) ?? [],
    }
  })
})
