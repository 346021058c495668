import { asyncGatewayAddress } from '~/packages/core/ai/gatewaySettings'
import type { Json } from '~/packages/db/database.types'
import { localText } from '~/packages/db/textStore'

/** Written by the page that a link in a post leads to. */
export const socialReferralKey = 'zorvex:social_referral'

type Conversion = {
  valueCents?: number
  currency?: string
  crmContactId?: string
  crmDealId?: string
  meta?: Json
  /** The visit has brought all that it will. */
  clearAfter?: boolean
}

/** Tells which post brought a visitor who has now signed up, asked or bought. Nobody hears of a failure. */
export function trackSocialConversion(stage: string, { clearAfter, ...details }: Conversion = {}): void {
  const code = localText.get(socialReferralKey)
  if (!code || !asyncGatewayAddress) return
  const address = `${asyncGatewayAddress.replace(/^ws/, 'http')}/v1/social/track/conversion`
  const headers = { 'Content-Type': 'application/json' }
  const body = JSON.stringify({ code, stage, ...details })
  // The page may close at any moment.
  fetch(address, { method: 'POST', headers, body, keepalive: true }).catch(() => undefined)
  if (clearAfter) localText.remove(socialReferralKey)
}
