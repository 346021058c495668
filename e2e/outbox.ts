import { expect, type APIRequestContext } from '@playwright/test'

export type Sent = { subject: string; text: string; code?: string; link: { label: string; href: string } }

/** What was sent to an address, the latest first. */
export async function sentTo(request: APIRequestContext, address: string): Promise<Sent[]> {
  const answer = await request.get(`/outbox?to=${encodeURIComponent(address)}`, {
    headers: { accept: 'application/json' },
  })
  return answer.json()
}

/** The link of the latest mail, which may leave a moment after the page has said so. */
export async function mailedLink(request: APIRequestContext, address: string): Promise<string> {
  const latestLink = async () => (await sentTo(request, address))[0]?.link.href ?? ''
  await expect.poll(latestLink, `a mail to ${address}`).not.toBe('')
  return latestLink()
}
