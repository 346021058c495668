import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import type { OpenedSignLink } from '~/packages/core/signing/openedSignLink'
import { localText, readJson, tabText } from '~/packages/db/textStore'

/** Who signs in this tab. On phones the page loads anew when people come back from their mail with the code. */
export type Visitor = {
  name: string
  email: string
  submissionId?: string
  codeId?: string
  askedAt?: number
  visit?: string
}

const tabKey = (link: string) => `agreement ${link}`
/** A browser that has confirmed an address goes on without a new code, once somebody types that address again. */
const visitKey = (link: string, email: string) => `agreement ${link} ${email.trim().toLowerCase()}`

export const keptVisitor = (link: string): Visitor =>
  readJson<Visitor>(tabText.get(tabKey(link))) ?? { name: '', email: '' }

export function keepVisitor(link: string, visitor: Visitor): void {
  tabText.set(tabKey(link), JSON.stringify(visitor))
  if (visitor.visit) localText.set(visitKey(link, visitor.email), visitor.visit)
}

const call = <Answer>(name: string, body: object) => callAsVisitor<Answer>(`/functions/v1/${name}`, body)

export const openSignLink = (link: string, visit: string | undefined) =>
  call<OpenedSignLink>('powerform-open', { link, visit })

/** Somebody else takes the device: whoever types the address of the one before needs its mailbox again. */
export function forgetVisitor(link: string, { email }: Visitor): void {
  tabText.remove(tabKey(link))
  localText.remove(visitKey(link, email))
}

type Sent = {
  submissionId?: string
  codeId?: string
  alreadyVerified?: boolean
  alreadyCompleted?: boolean
  error?: string
}

/** That the person on this page has ticked its box, and where they are. */
const consent = () => ({
  consentGiven: true,
  timezone: Intl.DateTimeFormat().resolvedOptions().timeZone,
  deviceInfo: navigator.userAgent.slice(0, 400),
})

/** Asks for a code. A browser that has confirmed the address before is told its visit in place of it. */
export async function askForMailedCode(link: string, { name, email }: Visitor) {
  const visit = localText.get(visitKey(link, email)) ?? undefined
  const body = { link, email: email.trim().toLowerCase(), name: name.trim(), visit, consentGiven: true }
  const answer = await call<Sent>('powerform-send-otp', body)
  if (answer.error && !answer.alreadyCompleted) throw new Error(answer.error)
  return {
    submissionId: answer.submissionId,
    codeId: answer.codeId,
    visit: answer.alreadyVerified || answer.alreadyCompleted ? visit : undefined,
  }
}

export const enterMailedCode = ({ submissionId, codeId, name }: Visitor, code: string) =>
  call<{ success: boolean; isOver?: boolean; visit?: string }>('powerform-verify-otp', {
    submissionId,
    codeId,
    code,
    name,
    ...consent(),
  })

export const completeSignLink = (visit: string, fieldValues: Record<string, string>) =>
  call<{ success: boolean }>(`powerform-complete?visit=${encodeURIComponent(visit)}`, { fieldValues })

export const readOwnCopy = (visit: string) =>
  call<{ pdfBase64: string; filename: string }>('generate-signed-signlink', { visit })
