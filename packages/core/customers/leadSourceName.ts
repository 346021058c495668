import type { Translate } from '~/packages/core/translations'

/** Where a contact came from, in words. What people typed themselves stays as it is. */
export function leadSourceName(source: string, t: Translate): string {
  const known: Record<string, string> = {
    email: t('crm:leadSource.email', 'Email'),
    inbound_email: t('crm:leadSource.email', 'Email'),
    form: t('crm:leadSource.form', 'Form'),
    Booking: t('crm:leadSource.booking', 'Bookings'),
    Website: t('crm:website', 'Website'),
    shop: t('crm:leadSource.shop', 'Shop'),
    'Web chat': t('crm:leadSource.chat', 'Chat'),
  }
  return known[source] ?? source
}
