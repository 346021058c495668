import type { Database } from '~/packages/db/database.types'
import type { Translate } from '~/packages/core/translations'

export type MailRule = Database['public']['Tables']['mail_action_rules']['Row']

export const ruleActions = ['move_to_folder', 'archive', 'label', 'mark_read', 'mark_spam'] as const
export type RuleAction = (typeof ruleActions)[number]

/** As people fill it in. Empty texts stand for no condition. */
export type RuleForm = {
  name: string
  mailbox_id: string
  match_from_domain: string
  match_from_address: string
  match_subject_contains: string
  match_category: string
  match_older_than_minutes: number | null
  match_is_read: 'any' | 'read' | 'unread'
  action: RuleAction
  action_folder_id: string
  action_label: string
}

export const emptyRuleForm: RuleForm = {
  name: '',
  mailbox_id: '',
  match_from_domain: '',
  match_from_address: '',
  match_subject_contains: '',
  match_category: '',
  match_older_than_minutes: null,
  match_is_read: 'any',
  action: 'move_to_folder',
  action_folder_id: '',
  action_label: '',
}

/** The rule that a form stands for. What its action does not need is left out. */
export function ruleOf(form: RuleForm) {
  const text = (value: string) => value.trim() || null
  return {
    name: text(form.name),
    mailbox_id: form.mailbox_id || null,
    match_from_domain: text(form.match_from_domain),
    match_from_address: text(form.match_from_address),
    match_subject_contains: text(form.match_subject_contains),
    match_category: form.match_category || null,
    match_older_than_minutes: form.match_older_than_minutes,
    match_is_read: form.match_is_read === 'any' ? null : form.match_is_read === 'read',
    action: form.action,
    action_folder_id: form.action === 'move_to_folder' ? form.action_folder_id || null : null,
    action_label: form.action === 'label' ? text(form.action_label) : null,
  }
}

export const formOf = (rule: MailRule): RuleForm => ({
  name: rule.name ?? '',
  mailbox_id: rule.mailbox_id ?? '',
  match_from_domain: rule.match_from_domain ?? '',
  match_from_address: rule.match_from_address ?? '',
  match_subject_contains: rule.match_subject_contains ?? '',
  match_category: rule.match_category ?? '',
  match_older_than_minutes: rule.match_older_than_minutes,
  match_is_read: rule.match_is_read === null ? 'any' : rule.match_is_read ? 'read' : 'unread',
  action: ruleActions.find((action) => action === rule.action) ?? 'move_to_folder',
  action_folder_id: rule.action_folder_id ?? '',
  action_label: rule.action_label ?? '',
})

type Conditions = Pick<
  MailRule,
  | 'match_from_domain'
  | 'match_from_address'
  | 'match_subject_contains'
  | 'match_category'
  | 'match_similar_min_ratio'
  | 'match_similar_subject'
  | 'match_older_than_minutes'
  | 'match_is_read'
>

/** Which mail a rule fits, in one line; a dash where it fits every one. */
export function describeRuleConditions(rule: Conditions, t: Translate): string {
  const { match_from_domain, match_from_address, match_subject_contains, match_category } = rule
  const parts = [
    match_from_domain && t('comms:mail.rules.cond.fromDomain', 'from @{{v}}', { v: match_from_domain }),
    match_from_address && t('comms:mail.rules.cond.fromAddress', 'from {{v}}', { v: match_from_address }),
    match_subject_contains && t('comms:mail.rules.cond.subject', 'subject has "{{v}}"', { v: match_subject_contains }),
    match_category && t('comms:mail.rules.cond.category', 'category {{v}}', { v: match_category }),
    rule.match_similar_min_ratio !== null &&
      t('comms:mail.rules.cond.similar', '≈{{pct}}% similar to "{{subject}}"', {
        pct: Math.round(rule.match_similar_min_ratio * 100),
        subject: rule.match_similar_subject?.slice(0, 40) || '…',
      }),
    rule.match_older_than_minutes !== null &&
      t('comms:mail.rules.cond.olderThan', 'older than {{n}}m', { n: rule.match_older_than_minutes }),
    rule.match_is_read !== null &&
      (rule.match_is_read ? t('comms:mail.rules.cond.read', 'read') : t('comms:mail.rules.cond.unread', 'unread')),
  ]
  return parts.filter(Boolean).join(' · ') || '—'
}

export const hasConditions = (rule: Conditions): boolean =>
  [
    rule.match_from_domain,
    rule.match_from_address,
    rule.match_subject_contains,
    rule.match_category,
    rule.match_similar_min_ratio,
    rule.match_older_than_minutes,
    rule.match_is_read,
  ].some((condition) => condition !== null)
