/*
 * Names the categories and triggers of reminders and turns stored JSON of unknown shape into typed
 * rules. Damaged entries cost no more than themselves: the rest of the list is still read.
 */
import { text, type Text } from '~/packages/core/text'
import { jsonObject } from '~/packages/db/jsonObject'

/** What people can be reminded of. */
export const reminderCategories: Record<string, Text> = {
  compliance: text('policies:rule.compliance', 'Compliance'),
  contracts: text('policies:rule.contracts', 'Contracts'),
  leave: text('policies:rule.leave', 'Leave'),
  payroll: text('policies:rule.payroll', 'Payroll'),
  bills: text('policies:rule.bills', 'Bills'),
}

export const reminderTriggers: Record<string, Text> = {
  before_due: text('policies:rule.beforeDue', 'Before Due Date'),
  on_event: text('policies:rule.onEvent', 'On Event'),
  recurring: text('policies:rule.recurring', 'Recurring'),
}

export type ReminderRule = { id: string; category: string; trigger: string; days: number; is_active: boolean }

/** The rules that a workspace has stored, without what is none. */
export const readRules = (stored: unknown): ReminderRule[] =>
  (Array.isArray(stored) ? stored : []).flatMap((one) => {
    // A value that is no list counts as an empty one, so a workspace that has stored nothing has
    // no rules.
    const { id, category, trigger, days, is_active } = jsonObject(one)
    if (typeof id !== 'string' || typeof category !== 'string' || typeof trigger !== 'string') return []
    // A stored "14" becomes 14, and days that are missing or no number become 0. A rule counts as
    // active unless is_active is exactly false.
    return [{ id, category, trigger, days: Number(days) || 0, is_active: is_active !== false }]
  })
