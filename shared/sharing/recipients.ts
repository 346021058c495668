import { isEmail } from '~/packages/core/people/isEmail'
import { readAddresses } from '~/packages/core/people/readAddresses'

/** Somebody who is about to be given access. */
export type Recipient =
  | { kind: 'user'; userId: string; email: string; displayName: string; avatarUrl: string | null }
  | { kind: 'email'; email: string }
  | { kind: 'group'; groupId: string; name: string }

/** Somebody who has access. */
export type ShareGrant = {
  id: string
  principal: { kind: 'user' | 'email' | 'group'; name: string; email?: string | null; avatarUrl?: string | null }
  role: string
}

/** What the owner of the shared thing is asked to do, once for each recipient. */
export type ShareGrantRequest = {
  /** Empty for a group. */
  email: string
  role: string
  message?: string
  principalUserId?: string
  principalGroupId?: string
  notify: boolean
}

export type ShareMember = { user_id: string; email: string; display_name: string; avatar_url: string | null }

export const recipientKey = (recipient: Recipient): string =>
  recipient.kind === 'group' ? recipient.groupId : recipient.email.toLowerCase()

export const memberRecipient = (member: ShareMember): Recipient => ({
  kind: 'user',
  userId: member.user_id,
  email: member.email,
  displayName: member.display_name,
  avatarUrl: member.avatar_url,
})

const isSame = (one: string | null | undefined, other: string) => one?.toLowerCase() === other.toLowerCase()

/** The person behind a typed address, or the address itself where the workspace has nobody with it. */
export function recipientOf(address: string, members: ShareMember[]): Recipient {
  const email = address.trim().toLowerCase()
  const member = members.find((one) => isSame(one.email, email))
  return member ? memberRecipient(member) : { kind: 'email', email }
}

export type AddressProblem = 'invalid' | 'own' | 'colleague' | 'listed' | 'has access'

type Known = {
  ownEmail?: string
  recipients: Recipient[]
  grants: ShareGrant[]
  /** Where only people outside are invited. */
  colleagues?: ShareMember[]
}

/** Why an address cannot be invited; undefined where it can. */
export function addressProblem(
  address: string,
  { ownEmail, recipients, grants, colleagues }: Known,
): AddressProblem | undefined {
  const email = address.trim().toLowerCase()
  if (!isEmail(email)) return 'invalid'
  if (isSame(ownEmail, email)) return 'own'
  if (colleagues?.some((one) => isSame(one.email, email))) return 'colleague'
  if (recipients.some((recipient) => recipient.kind !== 'group' && isSame(recipient.email, email))) return 'listed'
  if (grants.some(({ principal }) => principal.kind !== 'group' && isSame(principal.email, email))) return 'has access'
  return undefined
}

/** Turns typed or pasted addresses into recipients, one a person. What cannot be invited is left to be mended. */
export function addEmailChips(
  text: string,
  members: ShareMember[],
  known: Known,
): { recipients: Recipient[]; refused: string[] } {
  const { emails, rest } = readAddresses(text)
  const refused = rest ? [rest] : []
  let { recipients } = known
  for (const email of emails) {
    const recipient = recipientOf(email, members)
    const found = addressProblem(email, { ...known, recipients })
    // A colleague may be given another role by being invited again.
    if (!found || (found === 'has access' && recipient.kind === 'user')) recipients = [...recipients, recipient]
    // Who stands in a list twice is one person.
    else if (found !== 'listed' || (emails.length === 1 && recipient.kind === 'email')) refused.push(email)
  }
  return { recipients, refused }
}

type Sending = { role: string; notify: boolean; message: string }

export function grantRequestOf(recipient: Recipient, { role, notify, message }: Sending): ShareGrantRequest {
  const told = (notify && message.trim()) || undefined
  const sent = { role, notify, ...(told && { message: told }) }
  if (recipient.kind === 'group') return { email: '', principalGroupId: recipient.groupId, ...sent }
  if (recipient.kind === 'user') return { email: recipient.email, principalUserId: recipient.userId, ...sent }
  return { email: recipient.email, ...sent }
}
