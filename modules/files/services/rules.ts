import { text, type Text } from '~/packages/core/text'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import type { Translate } from '~/packages/core/translations'
import type { Tone } from '~/shared/ui/tones'

export type ActionRule = 'allow' | 'require_approval' | 'deny'
export const fileActions = ['download', 'share', 'publish', 'print'] as const
export type FileAction = (typeof fileActions)[number]
export type FileRules = Record<FileAction, ActionRule>

/** Under which name an act asks for an approval. Publishing has none of its own, but that of sharing. */
export const approvalKinds = {
  download: 'file_download',
  share: 'file_share',
  publish: 'file_share',
  print: 'file_print',
} as const
export type GatedAction = keyof typeof approvalKinds

export const asRule = (value: unknown): ActionRule | undefined =>
  value === 'allow' || value === 'require_approval' || value === 'deny' ? value : undefined

export const ruleLooks: Record<ActionRule, { label: Text; short: Text; tone: Tone }> = {
  allow: {
    label: text('dam:restrictions.allowed', 'Allowed'),
    short: text('files:assetDetail.accessRule.allowed', 'Allowed'),
    tone: 'green',
  },
  require_approval: {
    label: text('dam:restrictions.requiresApproval', 'Requires Approval'),
    short: text('files:assetDetail.accessRule.approvalRequired', 'Approval required'),
    tone: 'amber',
  },
  deny: {
    label: text('dam:restrictions.denied', 'Denied'),
    short: text('files:assetDetail.accessRule.blocked', 'Blocked'),
    tone: 'red',
  },
}

/** What is set for a file or a folder itself; what is not set follows from the folder above. */
export type Restrictions = {
  visibleToGroups: string[]
  rules: Partial<FileRules>
  isApprovedOnly: boolean
}

export function restrictionsOf(stored: Json | null | undefined): Restrictions {
  const { visible_to_groups, approved_only, ...said } = jsonObject(stored)
  const rules: Partial<FileRules> = {}
  for (const action of fileActions) {
    const rule = asRule(said[`${action}_rule`])
    if (rule) rules[action] = rule
  }
  const groups = Array.isArray(visible_to_groups) ? visible_to_groups : []
  return {
    visibleToGroups: groups.filter((id): id is string => typeof id === 'string'),
    rules,
    isApprovedOnly: approved_only === true,
  }
}

const summarized = {
  download: text('files:rules.download', 'Download: {{rule}}'),
  share: text('files:rules.share', 'Share: {{rule}}'),
  publish: text('files:rules.publish', 'Publish: {{rule}}'),
}

/** What is limited, in a few words each. */
export function restrictionSummary({ visibleToGroups, rules, isApprovedOnly }: Restrictions, t: Translate): string[] {
  const said = (['download', 'share', 'publish'] as const).flatMap((action) => {
    const rule = rules[action]
    const { key, english } = summarized[action]
    if (!rule || rule === 'allow') return []
    return t(key, english, { rule: t(ruleLooks[rule].short.key, ruleLooks[rule].short.english) })
  })
  const { length: count } = visibleToGroups
  const groups = { defaultValue_one: '{{count}} group', defaultValue_other: '{{count}} groups', count }
  const hasRule = Boolean(rules.download ?? rules.share ?? rules.publish)
  return [
    ...(count > 0 ? [t('files:rules.groups', groups)] : []),
    ...said,
    ...(isApprovedOnly && !hasRule ? [t('files:rules.approval', 'Requires approval')] : []),
  ]
}
