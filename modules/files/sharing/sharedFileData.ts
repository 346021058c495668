import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'

/** A file as a link shows it. */
export type SharedFileRow = {
  id: string
  name: string
  size: number | null
  mime_type: string | null
  /** The folder within the shared one. */
  folder: string | null
}

export const askLink = <Answer>(access: LinkAccess, body: object) =>
  callAsVisitor<Answer>('/functions/v1/open-share-link', { ...access, ...body })
