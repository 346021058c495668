import { expect, type APIRequestContext } from '@playwright/test'

type Link = { label: string; href: string }

export type Sent = { subject: string; text: string; html?: string; code?: string; link?: Link; otherLink?: Link }

/** What was sent to an address, the latest first. */
export async function sentTo(request: APIRequestContext, address: string): Promise<Sent[]> {
  const answer = await request.get(`/outbox?to=${encodeURIComponent(address)}`, {
    headers: { accept: 'application/json' },
  })
  return answer.json()
}

/** The link of the latest mail, or of the latest about something; it may leave a moment after the page has said so. */
export async function mailedLink(request: APIRequestContext, address: string, about = ''): Promise<string> {
  const latestLink = async () => {
    const mail = (await sentTo(request, address)).find(({ subject }) => subject.includes(about))
    // What people send from their mailbox has it in its text.
    return mail?.link?.href ?? /href="([^"]+\/p\/[^"]+)"/.exec(mail?.html ?? '')?.[1] ?? ''
  }
  await expect.poll(latestLink, `a mail to ${address}`).not.toBe('')
  return latestLink()
}
