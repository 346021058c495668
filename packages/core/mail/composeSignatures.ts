import { fillSignature } from './fillSignature'
import type { SignatureVariables } from './signatureVariables'

/** What the company adds to a signature: before it, after it, or with "forced" in its place. */
export type SignaturePolicy = { body_html: string; enforce_mode: string }

const spacer = '\n<div style="height:12px;line-height:12px;">&nbsp;</div>\n'

/** A person's signature with the lines of the company around it, or in its place. */
export function composeSignatures(own: string, policies: SignaturePolicy[], variables: SignatureVariables): string {
  const lines = (...modes: string[]) =>
    policies
      .filter(({ enforce_mode }) => modes.includes(enforce_mode))
      .map(({ body_html }) => fillSignature(body_html, variables))
  const isForced = policies.some(({ enforce_mode }) => enforce_mode === 'forced')
  const parts = [...lines('prepend', 'forced'), isForced ? '' : own, ...lines('append')]
  return parts.filter((part) => part.trim()).join(spacer)
}
