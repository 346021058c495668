/*
 * Reads the `operator_log` view and turns its rows into readable lines. `asLines` fills the gaps
 * of a row, `useLogWords` makes a sentence of its action, and `aboutLine` names the target and the
 * changed columns. The tables between them map names from the database to texts, which are
 * translated only when a line is written. An action or column without an entry is shown by its own
 * name, with spaces for underscores.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text, type Text } from '~/packages/core/text'
import type { Translate } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

type Row = Database['public']['Views']['operator_log']['Row']

/** What operators did, the last first, whichever log it stands in. */
export const operatorLog = () =>
  backendClient.from('operator_log').select().order('created_at', { ascending: false }).order('id')

/** The database knows of no column of a view that it is always there. */
export type OperatorLine = Pick<Row, 'actor_id' | 'target_name' | 'details'> & {
  /**
   * These three are made certain by `asLines`; the picked columns keep the types of the view and
   * may be null.
   */
  id: string
  created_at: string
  action: string
}

/**
 * The spread comes first so that the three filled columns replace those of the row. A null becomes
 * an empty string, so whoever formats `created_at` has to reckon with one that holds no date.
 */
export const asLines = (rows: Row[]): OperatorLine[] =>
  rows.map((row) => ({ ...row, id: row.id ?? '', created_at: row.created_at ?? '', action: row.action ?? '' }))

/**
 * `operatorLog` returns a request that has not been sent, so the limit can still be added here.
 * The limit is part of the key, which caches each length apart. The second order, by id, settles
 * rows of the same moment, so the cut falls in the same place each time.
 */
const operatorLogQuery = (limit: number) => backendQuery(['operator-log', limit], () => operatorLog().limit(limit))
/**
 * The cache holds the raw rows and `select` shapes them for the component. `asLines` is one
 * function for all renders, so it runs again only when the rows change, not on each render.
 */
export const useOperatorLog = (limit: number) => useQuery({ ...operatorLogQuery(limit), select: asLines })

/** Acts that have words of their own. */
const acts: Record<string, Text | undefined> = {
  rename_workspace: text('admin:audit.renamed', 'Renamed a workspace'),
  suspend_workspace: text('admin:audit.suspended', 'Suspended a workspace'),
  unsuspend_workspace: text('admin:audit.reactivated', 'Reactivated a workspace'),
  soft_delete_workspace: text('admin:audit.deleted', 'Deleted a workspace'),
  restore_workspace: text('admin:audit.restored', 'Restored a workspace'),
  set_key: text('admin:audit.keySet', 'Set a service key'),
  remove_key: text('admin:audit.keyRemoved', 'Removed a service key'),
  create_service_token: text('admin:audit.tokenMade', 'Made a service token'),
  revoke_service_token: text('admin:audit.tokenRevoked', 'Revoked a service token'),
  purge_workspace: text('admin:audit.purged', 'Deleted a workspace for good'),
  switch: text('admin:audit.switched', 'Switched a printer'),
  '2fa_verified': text('admin:audit.code', 'Entered an authenticator code'),
  second_factor_removed: text('admin:events.factorRemoved', 'Second factor removed'),
  sign_in_link_sent: text('admin:audit.linkSent', 'Sent a sign-in link'),
  connect_companion_app: text('admin:audit.connectedApp', 'Connected a companion app'),
  map_companion_app: text('admin:audit.mappedApp', 'Matched people with a companion app'),
  add_companion_columns: text('admin:audit.columns', 'Added columns to a companion app'),
  workspace_app_toggled: text('admin:audit.appSwitched', 'Switched apps of a workspace'),
  workspace_menu_changed: text('admin:audit.menuChanged', 'Changed the menu of a workspace'),
  policy_changed: text('admin:audit.functionRules', 'Changed the rules of a function'),
  account_deleted: text('admin:activity.accountDeleted', 'Deleted an account'),
  password_reset_email_sent: text('admin:activity.passwordMail', 'Sent a password email'),
  nav_permissions_updated: text('admin:activity.sections', 'Changed which sections somebody sees'),
  role_permissions_updated: text('admin:activity.rights', 'Changed the rights of a role'),
  role_config_updated: text('admin:activity.role', 'Changed the name or description of a role'),
  operator_role_changed: text('admin:activity.operatorRole', 'Gave an operator another role'),
  operator_added: text('admin:activity.operatorAdded', 'Made somebody an operator'),
  operator_removed: text('admin:activity.operatorRemoved', 'Took an operator’s access away'),
  workspace_suspended: text('admin:activity.suspended', 'Suspended a workspace'),
  workspace_reactivated: text('admin:activity.reactivated', 'Reactivated a workspace'),
  email_sent_again: text('admin:activity.emailAgain', 'Sent an email again'),
  automations_paused: text('admin:activity.automationsPaused', 'Paused automations'),
  automations_resumed: text('admin:activity.automationsResumed', 'Resumed automations'),
  workspace_owner_named: text('admin:activity.ownerNamed', 'Gave a workspace a new owner'),
  workspace_deleted: text('admin:activity.workspaceDeleted', 'Deleted a workspace'),
  support_view_started: text('admin:events.viewStarted', 'Support view began'),
  support_view_ended: text('admin:events.viewEnded', 'Support view ended'),
}

/** What the database calls the rows that somebody changed. */
const things: Record<string, Text | undefined> = {
  announcement: text('admin:logged.announcement', 'an announcement'),
  preset: text('admin:logged.preset', 'a preset'),
  flow: text('admin:logged.flow', 'a flow'),
  profile: text('admin:logged.profile', 'a profile'),
  workspace: text('admin:logged.workspace', 'a workspace'),
  feature_flag: text('admin:logged.feature_flag', 'a feature'),
  setting: text('admin:logged.setting', 'a setting'),
  operator: text('admin:logged.operator', 'an operator'),
  role: text('admin:logged.role', 'a role'),
  campaign: text('admin:logged.campaign', 'an email campaign'),
  country: text('admin:logged.country', 'a country for phones'),
  integration: text('admin:logged.integration', 'an integration'),
  agent: text('admin:logged.agent', 'an AI agent'),
  tax_table: text('admin:logged.tax_table', 'a tax table'),
  app: text('admin:logged.app', 'an app'),
  brand: text('admin:logged.brand', 'a brand'),
  template: text('admin:logged.template', 'a template'),
  automation_template: text('admin:logged.automation_template', 'an automation template'),
  workflow: text('admin:logged.workflow', 'a workflow'),
  enquiry: text('admin:logged.enquiry', 'an inquiry'),
  wish: text('admin:logged.wish', 'a feature request'),
  domain: text('admin:logged.domain', 'a domain'),
  api_key: text('admin:logged.api_key', 'an API key'),
  warning: text('admin:logged.warning', 'a warning'),
  move: text('admin:logged.move', 'the move of a workspace'),
  access_control: text('admin:logged.access_control', 'the access of a workspace'),
  single_sign_on: text('admin:logged.single_sign_on', 'single sign-on'),
  automation_pause: text('admin:logged.automation_pause', 'a pause of automations'),
  run: text('admin:logged.run', 'a run'),
  contact_migration: text('admin:logged.contact_migration', 'a move of contacts'),
  short_video_setting: text('admin:logged.short_video_setting', 'a setting of short videos'),
  notetaker_template: text('admin:logged.notetaker_template', 'a template for notes'),
  migration_sync_schedule: text('admin:logged.migration_sync_schedule', 'a schedule'),
}

/**
 * The keys are the same three words that the pattern in `useLogWords` accepts; a new ending has to
 * be added in both places. `{{thing}}` is filled with a translated entry of `things`.
 */
const endings: Record<string, Text | undefined> = {
  created: text('admin:logged.didCreate', 'Added {{thing}}'),
  changed: text('admin:logged.didChange', 'Changed {{thing}}'),
  deleted: text('admin:logged.didDelete', 'Deleted {{thing}}'),
}

/** Says what was done: "Changed a profile". */
export function useLogWords(): (action: string) => string {
  const { t } = useTranslation('admin')
  return (action) => {
    // Whole actions go first, because some look like a thing with an ending but have no such
    // thing: `policy_changed` is found here, while `things` knows no `policy`.
    const act = acts[action]
    if (act) return t(act.key, act.english)
    // The first group is greedy and takes underscores, so `feature_flag_changed` splits into
    // `feature_flag` and `changed`. Without a match both parts are empty strings, which have no
    // entry in either table.
    const [, kind = '', ending = ''] = /^(\w+)_(created|changed|deleted)$/.exec(action) ?? []
    const [thing, words] = [things[kind], endings[ending]]
    // Both halves must be known. `feature_flag_changed` becomes "Changed a feature", whereas an
    // unlisted `invoice_created` would read "invoice created".
    return thing && words
      ? t(words.key, words.english, { thing: t(thing.key, thing.english) })
      : action.replaceAll('_', ' ')
  }
}

/**
 * Shared by several columns, so that a change to more than one of them is named once in
 * `aboutLine`.
 */
const columnName = text('admin:logged.columnName', 'Name')

/** Columns that the console itself changes, as its forms call them. Of a setting only the value can change. */
const columnNames: Record<string, Text | null | undefined> = {
  applied_preset_key: text('admin:logged.columnPreset', 'Preset'),
  display_name: columnName,
  name: columnName,
  description: text('admin:logged.columnDescription', 'Description'),
  app_ids: text('admin:logged.columnApps', 'Apps'),
  status: text('admin:logged.columnStatus', 'Status'),
  definition: text('admin:workspaces.content', 'Content'),
  custom_domain: text('admin:overview.domain', 'Own domain'),
  sign_in_notes: text('admin:signIn.notes', 'Note for people who sign in'),
  sign_in_options: text('admin:signIn.ways', 'Ways in'),
  brand_name: columnName,
  brand_favicon_url: text('admin:signIn.sign', 'Icon address'),
  brand_logo_url: text('admin:signIn.logo', 'Logo address'),
  brand_logo_dark_url: text('admin:signIn.darkLogo', 'Logo address for dark backgrounds'),
  brand_primary_color: text('admin:signIn.primary', 'Main color'),
  brand_accent_color: text('admin:signIn.accent', 'Accent color'),
  title: text('admin:announcements.title', 'Title'),
  content: text('admin:announcements.text', 'Text'),
  type: text('admin:announcements.kind', 'Kind'),
  display_mode: text('admin:announcements.place', 'Place'),
  cta_text: text('admin:announcements.linkText', 'Link text'),
  cta_url: text('admin:announcements.link', 'Link address'),
  image_url: text('admin:announcements.picture', 'Image address'),
  is_draft: text('admin:logged.columnStatus', 'Status'),
  is_active: text('admin:logged.columnStatus', 'Status'),
  is_dismissible: text('admin:announcements.canDismiss', 'People can dismiss it'),
  max_views: text('admin:announcements.maxViews', 'Maximum views'),
  priority: text('admin:announcements.priority', 'Priority'),
  starts_at: text('admin:announcements.startDay', 'Starts on'),
  ends_at: text('admin:announcements.endDay', 'Ends on'),
  target_audience: text('admin:announcements.people', 'People'),
  target_regions: text('admin:announcements.countries', 'Countries'),
  target_roles: text('admin:announcements.roles', 'Roles'),
  target_locales: text('admin:announcements.languages', 'Languages'),
  target_workspace_ids: text('admin:workspaces.title', 'Workspaces'),
  target_paths: text('admin:announcements.pages', 'Pages'),
  country_code: text('payroll:tax.country', 'Country'),
  tax_year: text('payroll:tax.year', 'Year'),
  standard_deduction: text('payroll:tax.free', 'Tax-free amount per year'),
  brackets: text('payroll:tax.brackets', 'Tax on a year’s pay'),
  employee_contributions: text('payroll:tax.employee', 'Employee %'),
  employer_contributions: text('payroll:tax.employer', 'Employer %'),
  source: text('payrollTaxes:source', 'Source'),
  checked_on: text('payrollTaxes:checkedOn', 'Compared with it on'),
  landing_route: text('flows:presets.landing', 'First page'),
  setting_value: null,
}

/**
 * Two settings are changed in the same section and so share its title.
 */
const mailSetting = text('admin:mailSender.title', 'Campaign emails from the platform')

/** Settings by the sections in which operators change them. */
const settingNames: Record<string, Text | undefined> = {
  company_details: mailSetting,
  mail_sender_mode: mailSetting,
  support_workspace: text('admin:support.title', 'Support'),
  tiered_subdomain_enabled: text('admin:addresses.title', 'Addresses of workspaces'),
}

/** Whom or what it was about, and which of its columns changed. */
export function aboutLine(
  { action, target_name, details }: Pick<OperatorLine, 'action' | 'target_name' | 'details'>,
  t: Translate,
): string {
  // `details` is free JSON, so `columns` may be missing or of any shape and is checked below
  // before use.
  const { columns } = jsonObject(details)
  // Tells three cases apart: null in the table hides the column, a text gives its translation, and
  // no entry falls back to the bare name, as `phone_number` to "phone number". The empty array for
  // a hidden column vanishes in `flatMap`, so no stray comma is left.
  const nameOf = (column: string) => {
    const words = columnNames[column]
    if (words === null) return []
    return words ? t(words.key, words.english) : column.replaceAll('_', ' ')
  }
  // Entries that are not strings are skipped, and anything but an array counts as no columns.
  const named = Array.isArray(columns)
    ? columns.flatMap((column) => (typeof column === 'string' ? nameOf(column) : []))
    : []
  // Duplicates are removed after translation, since different columns can share words: `is_draft`,
  // `is_active` and `title` give "Status, Title". The order of first appearance is kept.
  const names = [...new Set(named)].join(', ')
  // For actions on settings the target is the key of the setting, so `setting_changed` on
  // `support_workspace` reads "Support". A key without an entry is shown as it stands.
  const setting = action.startsWith('setting_') ? settingNames[target_name ?? ''] : undefined
  // Empty parts are dropped along with the separator. A target "Kiln" with `name` and `status`
  // gives "Kiln · Name, Status"; with neither target nor columns the result is an empty string.
  return [setting ? t(setting.key, setting.english) : target_name, names].filter(Boolean).join(' · ')
}
