import { CircleCheck, CircleOff, PencilLine } from 'lucide-react'
import type { SalesPortal } from '~/modules/brand/services/portals/salesPortals'
import { text } from '~/packages/core/text'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { RecordList } from '~/shared/records/recordList'
import type { States } from '~/shared/records/states'

export type ShopState = 'draft' | 'active' | 'archived'
export type AccessType = 'public' | 'password' | 'invitation'

export const shopStates: States<ShopState> = {
  draft: { label: text('salesPortal:state.draft', 'Not open yet'), icon: PencilLine, tone: 'neutral' },
  active: { label: text('salesPortal:state.active', 'Open'), icon: CircleCheck, tone: 'green' },
  archived: { label: text('salesPortal:state.closed', 'Closed'), icon: CircleOff, tone: 'neutral' },
}

/** Where a shop is listed, for the way back from it. */
export const shopList = (href: string): RecordList => ({
  id: 'sales-portals',
  name: text('nav:portals', 'Portals'),
  href,
  sort: '-updated_at',
  filters: [],
})

/** What is set for a shop as a whole. The password is never among it: it is only ever written. */
export function salesPortalFormDefaults(stored?: Partial<SalesPortal>) {
  const [branding, welcome] = [jsonObject(stored?.branding), jsonObject(stored?.welcome_content)]
  const [settings, fulfillment] = [jsonObject(stored?.settings), jsonObject(stored?.fulfillment_config)]
  const { notification_emails: emails } = fulfillment
  const access: AccessType[] = ['password', 'invitation']
  return {
    name: stored?.name ?? '',
    slug: stored?.slug ?? '',
    description: stored?.description ?? '',
    currency: stored?.currency ?? 'USD',
    access_type: access.find((type) => type === stored?.access_type) ?? ('public' as AccessType),
    access_password: '',
    logo_url: jsonText(branding.logo_url) || null,
    logo_url_dark: jsonText(branding.logo_url_dark) || null,
    welcomeText: jsonText(welcome.text),
    videoUrl: jsonText(welcome.video_url),
    asksForShipping: settings.asks_for_shipping !== false,
    notification_emails: Array.isArray(emails) ? emails.map(jsonText).filter(Boolean) : [],
    isHandedOver: fulfillment.type === 'provider',
  }
}
export type SalesPortalForm = ReturnType<typeof salesPortalFormDefaults>

/** The columns of what somebody has written. Keys of others stay as they are. */
export function salesPortalColumns(form: SalesPortalForm, stored: SalesPortal): Partial<SalesPortal> {
  const { branding, welcome_content, settings, fulfillment_config } = stored
  return {
    name: form.name.trim() || stored.name,
    slug: form.slug || null,
    description: form.description.trim() || null,
    currency: form.currency,
    branding: { ...jsonObject(branding), logo_url: form.logo_url, logo_url_dark: form.logo_url_dark },
    welcome_content: {
      ...jsonObject(welcome_content),
      text: form.welcomeText.trim(),
      video_url: form.videoUrl.trim(),
    },
    settings: { ...jsonObject(settings), asks_for_shipping: form.asksForShipping },
    fulfillment_config: {
      ...jsonObject(fulfillment_config),
      type: form.isHandedOver ? 'provider' : 'manual',
      notification_emails: form.notification_emails,
    },
  }
}
