/*
 * Turns loose JSON and log rows from the database into what the health screens and exports show,
 * without fetching anything. Two readings of a missing figure live side by side: `readMetrics`
 * takes it as 0 for the live view, while `platformReport` writes 'N/A'. The look of an audit
 * action is found by patterns first, and an entry for its exact name then overrides them.
 */
import { Ban, CirclePause, CirclePlay, CirclePlus, type LucideIcon, Pencil, Trash2, Zap } from 'lucide-react'
import { type JsonObject, jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { Json } from '~/packages/db/database.types'
import type { Tone } from '~/shared/ui/tones'

/**
 * Accepts numbers and numeric texts: '12' gives 12. Null, a missing value and text that is no
 * number all end as 0.
 */
const numberOf = (value: Json | undefined): number => Number(value) || 0

/** What the platform tells of itself. Storage is unknown until it has been counted for the first time. */
export function readMetrics(metrics: JsonObject) {
  const [calls, failed] = [numberOf(metrics.ai_calls_24h), numberOf(metrics.ai_failed_24h)]
  // Anything but an array counts as no recent workspaces, so the `map` below cannot fail on it.
  const newest = Array.isArray(metrics.recent_activity) ? metrics.recent_activity.map(jsonObject) : []
  return {
    workspaceCount: numberOf(metrics.total_workspaces),
    totalUsers: numberOf(metrics.total_users),
    storageBytes: metrics.storage_bytes === null ? null : numberOf(metrics.storage_bytes),
    recentSignups: numberOf(metrics.recent_signups_24h),
    totalAICalls: calls,
    /** In percent. */
    errorRate: calls > 0 ? (failed / calls) * 100 : 0,
    newest: newest.map(({ id, name, created_at }) => ({
      id: jsonText(id),
      name: jsonText(name),
      created_at: jsonText(created_at),
    })),
  }
}

type ActionStyle = { label: string; tone: Tone; icon: LucideIcon }

/**
 * Whole names for which the patterns would find nothing or something else. 'unsuspend_workspace'
 * contains 'suspend' and would turn amber with the `Ban` icon, and 'set_key' fits no pattern at
 * all.
 */
const known: Record<string, Omit<ActionStyle, 'label'> | undefined> = {
  rename_workspace: { tone: 'blue', icon: Pencil },
  suspend_workspace: { tone: 'amber', icon: CirclePause },
  unsuspend_workspace: { tone: 'green', icon: CirclePlay },
  soft_delete_workspace: { tone: 'red', icon: Trash2 },
  purge_workspace: { tone: 'red', icon: Trash2 },
  restore_workspace: { tone: 'green', icon: CirclePlus },
  set_key: { tone: 'green', icon: CirclePlus },
  revoke_service_token: { tone: 'red', icon: Trash2 },
}

/** The first that fits holds, wherever it stands in the name of the action. */
const rules: [words: RegExp, tone: Tone, icon: LucideIcon][] = [
  [/delete|remove/, 'red', Trash2],
  [/create|add/, 'green', CirclePlus],
  [/update|edit|change/, 'blue', Pencil],
  [/enable|activate/, 'green', CirclePlay],
  [/disable|suspend/, 'amber', Ban],
]

/** How something that an operator did is shown. */
export function auditActionStyle(action: string): ActionStyle {
  // Without a fitting rule the empty array lets the defaults in: 'sent_mail' becomes neutral with
  // `Zap`. The patterns match inside words, so 'reactivated' fits 'activate'.
  const [, tone = 'neutral', icon = Zap] = rules.find(([words]) => words.test(action)) ?? []
  // `known` must be spread last to win over the rules. For a name it lacks, spreading undefined
  // adds nothing.
  return { label: action.replaceAll('_', ' '), tone, icon, ...known[action] }
}

export type AuditRow = {
  created_at: string
  action: string
  /**
   * Preferred as the actor in the table. If it is missing or empty, `super_admin_id` stands in,
   * and after that an empty text.
   */
  actor_email?: string | null
  super_admin_id?: string | null
  /**
   * Preferred as the target, with `workspace_id` as the fallback.
   */
  target_name?: string | null
  workspace_id?: string | null
  details?: Json
}

/** The trail as a table, with the names of its columns. */
export const auditTable = (rows: AuditRow[]): string[][] => [
  ['timestamp', 'action', 'actor', 'target', 'details'],
  ...rows.map(({ created_at, action, actor_email, super_admin_id, target_name, workspace_id, details }) => [
    created_at,
    action,
    actor_email || super_admin_id || '',
    target_name || workspace_id || '',
    JSON.stringify(details ?? {}),
  ]),
]

/** The headline figures as a table. What is not known is said so. */
export function platformReport(report: JsonObject, now: Date): string[][] {
  // Either part may be missing from the report, and its lines then say 'N/A' while the table keeps
  // its length.
  const [metrics, ai] = [jsonObject(report.metrics), jsonObject(report.ai)]
  // Stricter than `numberOf`: a number sent as text is 'N/A' here too, but a real 0 is written as
  // '0'.
  const count = (value: Json | undefined) => (typeof value === 'number' ? String(value) : 'N/A')
  // Always two decimals: 12.5 becomes '12.50'.
  const exact = (value: Json | undefined) => (typeof value === 'number' ? value.toFixed(2) : 'N/A')
  return [
    ['Metric', 'Value'],
    ['Total Workspaces', count(metrics.total_workspaces)],
    ['  Active', count(metrics.active_workspaces)],
    ['  Pending Deletion', count(metrics.pending_deletion_workspaces)],
    ['Accounts (provisioned)', count(metrics.total_users)],
    ['Active Users (30d)', count(metrics.active_users_30d)],
    ['App Users (iOS+Android)', count(metrics.app_users)],
    ['Total Assets', count(metrics.total_assets)],
    ['Suspended Workspaces', count(metrics.suspended_workspaces)],
    ['New Workspaces (7d)', count(metrics.new_workspaces_7d)],
    ['New Users (7d)', count(metrics.new_users_7d)],
    ['New Assets (7d)', count(metrics.new_assets_7d)],
    ['AI Calls (7d)', count(ai.calls_last_7_days)],
    ['AI Calls (30d)', count(ai.calls_last_30_days)],
    ['AI Total Cost ($)', exact(ai.total_cost)],
    ['AI Success Rate (%)', exact(ai.success_rate)],
    ['Report Generated', now.toISOString()],
  ]
}
