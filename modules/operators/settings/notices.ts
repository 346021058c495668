/*
 * Defines which events an operator can choose and turns a stored row, whole, partial or absent,
 * into the complete values that the form works with.
 */
import type { Database } from '~/packages/db/database.types'

type Row = Database['public']['Tables']['super_admin_settings']['Row']

/**
 * The source for the type of the choices and for the boxes in the form, which follow this order.
 * The entries double as column names, so they must match the table.
 */
export const events = [
  'notify_new_signups',
  'notify_high_value_signups',
  'notify_payments',
  'notify_enterprise_leads',
  'notify_integration_requests',
  'notify_system_alerts',
] as const

/** The choice of an operator as the form has it. */
export type Notices = Record<(typeof events)[number] | 'email_notifications' | 'sms_notifications', boolean> & {
  /**
   * Empty text stands for none, as noticesOf replaces null for the text fields.
   */
  notification_phone: string
  admin_notification_email: string
}

/** Nobody hears of anything before they have chosen it. */
export const noticesOf = (row: Partial<Row> | undefined): Notices => ({
  notify_new_signups: row?.notify_new_signups ?? false,
  notify_high_value_signups: row?.notify_high_value_signups ?? false,
  notify_payments: row?.notify_payments ?? false,
  notify_enterprise_leads: row?.notify_enterprise_leads ?? false,
  notify_integration_requests: row?.notify_integration_requests ?? false,
  notify_system_alerts: row?.notify_system_alerts ?? false,
  email_notifications: row?.email_notifications ?? true,
  sms_notifications: row?.sms_notifications ?? false,
  notification_phone: row?.notification_phone ?? '',
  admin_notification_email: row?.admin_notification_email ?? '',
})
