import { uploadAttachment } from '~/modules/legal/services/signingPage/uploadAttachment'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import type { OpenedSigning } from '~/packages/core/signing/openedSigning'
import { normalizeBackendError } from '~/packages/db/backendError'
import { tabText } from '~/packages/db/textStore'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import type { DeviceQuestion } from '~/shared/signing/verifyBiometric'

/** That the person has shown who they are. It outlives a reload of the page, not the window. */
const proofKey = ({ link }: LinkAccess) => `signing proof ${link.slice(0, 12)}`
export const proofOf = (access: LinkAccess) => tabText.get(proofKey(access))

type Answer = { success: boolean; proof?: string; isOver?: boolean }

const ask = <T = Answer>(access: LinkAccess, action: string, more: object = {}) =>
  callAsVisitor<T>('/functions/v1/signer-open', { ...access, action, ...more })
const tell = (access: LinkAccess, body: object) =>
  callAsVisitor<Answer>(`/functions/v1/signer-finish?link=${encodeURIComponent(access.link)}`, {
    ...body,
    proof: proofOf(access),
  })

function keepProof(access: LinkAccess, answer: Answer): Answer {
  if (answer.proof) tabText.set(proofKey(access), answer.proof)
  return answer
}

export const openSigning = (access: LinkAccess) => ask<OpenedSigning>(access, 'view', { proof: proofOf(access) })
export const askForCode = (access: LinkAccess) => ask(access, 'ask-code')
export const enterCode = async (access: LinkAccess, code: string) =>
  keepProof(access, await ask(access, 'enter-code', { code }))

export const sign = (access: LinkAccess, answers: Record<string, string>) => tell(access, { action: 'sign', answers })
export const decline = (access: LinkAccess, reason: string) => tell(access, { action: 'decline', reason })

/** Has the device of the person confirm who they are, and the server check it. Answers why that failed. */
export async function confirmByDevice(access: LinkAccess): Promise<string | undefined> {
  const { answerId, ...question } = await ask<DeviceQuestion & { answerId: string }>(access, 'ask-key')
  const { verifyBiometric } = await import('~/shared/signing/verifyBiometric')
  const answer = await verifyBiometric(question)
  if (!answer.success) return answer.error
  const { id, rawId, ...response } = answer.credential
  try {
    const credential = { id, rawId, type: 'public-key', response }
    keepProof(access, await tell(access, { action: 'confirm', answerId, credential }))
    return undefined
  } catch (error) {
    return normalizeBackendError(error).message
  }
}

/** Stores a file that somebody attaches, and answers its key. */
export const attachFile = (access: LinkAccess, file: File) =>
  uploadAttachment({ link: access.link, proof: proofOf(access) ?? '' }, file)
