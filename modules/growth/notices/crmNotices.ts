/*
 * Lists the notices of the customers' area with their texts and reads the stored choices for them.
 * The types and `noticeNames` derive from that one object, so a new entry reaches the settings and
 * their switches by itself. When reading, a notice is off if exactly `false` is stored: `{
 * deal_won: false }` gives false for `deal_won` and true for the other seven.
 */
import { text, type Text } from '~/packages/core/text'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

/** What the customers' area tells people of, with who hears it. */
export const crmNotices = {
  new_lead: {
    label: text('crmNotices:newLead', 'New lead'),
    help: text('crmNotices:newLeadHelp', 'For whoever looks after the contact, and those who manage customers'),
  },
  answer: {
    label: text('crmNotices:answer', 'Reply to a campaign or sequence'),
    help: text('crmNotices:answerHelp', 'For whoever looks after the contact, or else whoever sent the email'),
  },
  deal_assigned: {
    label: text('crmNotices:assigned', 'A deal is given to somebody'),
    help: text('crmNotices:assignedHelp', 'For its new owner'),
  },
  deal_won: {
    label: text('crmNotices:won', 'Deal won'),
    help: text('crmNotices:wonHelp', 'For its owner, and those who manage customers'),
  },
  deal_lost: {
    label: text('crmNotices:lost', 'Deal lost'),
    help: text('crmNotices:lostHelp', 'For its owner, and those who manage customers'),
  },
  customer_at_risk: {
    label: text('crmNotices:atRisk', 'Customer at risk'),
    help: text('crmNotices:atRiskHelp', 'Once the analysis finds that somebody may leave'),
  },
  shop_order: {
    label: text('crmNotices:shopOrder', 'Order in a shop'),
    help: text('crmNotices:shopOrderHelp', 'For whoever made the shop, and those who manage customers'),
  },
  new_intake: {
    label: text('crmNotices:intake', 'New request by email'),
    help: text('crmNotices:intakeHelp', 'For those who manage customers'),
  },
} satisfies Record<string, { label: Text; help: Text }>

/**
 * The keys are also the names under which choices are stored, so renaming one leaves its old
 * choice unread and turns the notice on again.
 */
export type CrmNotice = keyof typeof crmNotices
/**
 * Complete by type: each notice has a boolean, even where nothing is stored.
 */
export type CrmNotificationSettings = Record<CrmNotice, boolean>
/**
 * `Object.keys` is typed as plain strings, hence the cast. The order is that of the object above,
 * and the switches follow it.
 */
export const noticeNames = Object.keys(crmNotices) as CrmNotice[]

/** All are on until somebody switches them off. */
export const readNoticeSettings = (stored: Json | undefined): CrmNotificationSettings =>
  Object.fromEntries(
    noticeNames.map((name) => [name, jsonObject(stored ?? null)[name] !== false]),
  ) as CrmNotificationSettings
