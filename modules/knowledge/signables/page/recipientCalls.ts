import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import type { OpenedSignable } from '~/packages/core/signing/openedSignable'
import { readJson, tabText } from '~/packages/db/textStore'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'

/** What the tab keeps of a document: that the address is confirmed, and what was filled in. It outlives a reload, not the window. */
const keyOf = ({ link }: LinkAccess, what: string) => `signable ${what} ${link.slice(0, 12)}`
const proofOf = (access: LinkAccess) => tabText.get(keyOf(access, 'proof'))

/** Under which the tab keeps what is drawn for a field before it is placed. */
export const inkKey = (access: LinkAccess, field: string) => keyOf(access, `ink ${field}`)

export type Answers = Record<string, string>
export const keptAnswers = (access: LinkAccess) => readJson<Answers>(tabText.get(keyOf(access, 'answers'))) ?? {}
export const keepAnswers = (access: LinkAccess, answers: Answers) =>
  tabText.set(keyOf(access, 'answers'), JSON.stringify(answers))

const ask = <Answer>(access: LinkAccess, action: string, more: object = {}) =>
  callAsVisitor<Answer>('/functions/v1/signable-open', { ...access, action, ...more })

const tell = (access: LinkAccess, body: object) =>
  callAsVisitor<{ success: boolean }>(`/functions/v1/signable-finish?link=${encodeURIComponent(access.link)}`, {
    ...body,
    proof: proofOf(access),
  })

export const openSignable = (access: LinkAccess) => ask<OpenedSignable>(access, 'view', { proof: proofOf(access) })
export const askForCode = (access: LinkAccess) => ask<{ success: boolean }>(access, 'ask-code')

export async function enterCode(access: LinkAccess, code: string) {
  const answer = await ask<{ success: boolean; isOver?: boolean; proof?: string }>(access, 'enter-code', { code })
  if (answer.proof) tabText.set(keyOf(access, 'proof'), answer.proof)
  return answer
}

export async function sign(access: LinkAccess, answers: Answers): Promise<void> {
  await tell(access, { action: 'sign', answers })
  tabText.remove(keyOf(access, 'answers'))
}
export const decline = (access: LinkAccess, reason: string) => tell(access, { action: 'decline', reason })
