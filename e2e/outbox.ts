import type { APIRequestContext } from '@playwright/test'

export type Sent = { subject: string; text: string; code?: string; link: { label: string; href: string } }

/** What was sent to an address, the latest first. */
export async function sentTo(request: APIRequestContext, address: string): Promise<Sent[]> {
  const answer = await request.get(`/outbox?to=${encodeURIComponent(address)}`, {
    headers: { accept: 'application/json' },
  })
  return answer.json()
}

/** The link of the latest mail. */
export async function mailedLink(request: APIRequestContext, address: string): Promise<string> {
  const [latest] = await sentTo(request, address)
  if (!latest) throw new Error(`Nothing was sent to ${address}`)
  return latest.link.href
}
