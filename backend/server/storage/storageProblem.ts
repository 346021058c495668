import { fileRefusals } from '~/backend/server/plainWords'
import { onlyLooking, readOnly } from '~/backend/server/rest/problem'

/** Says no in the protocol's form: the answer itself is a 400, and its body names the kind. */
export class StorageProblem extends Error {
  readonly statusCode: number
  readonly error: string

  constructor(statusCode: number, error: string, message: string) {
    super(message)
    this.statusCode = statusCode
    this.error = error
  }
}

export const notFound = () => new StorageProblem(404, 'not_found', 'Object not found')
export const noBucket = () => new StorageProblem(404, 'Bucket not found', 'Bucket not found')
export const notAllowed = () => new StorageProblem(403, 'Unauthorized', fileRefusals.forbidden)
export const alreadyThere = () => new StorageProblem(409, 'Duplicate', fileRefusals.alreadyThere)
export const tooLarge = () => new StorageProblem(413, 'Payload too large', fileRefusals.tooLarge)
export const tooMuchToday = () => new StorageProblem(429, 'Too many requests', fileRefusals.tooMuchToday)
export const wrongKind = () => new StorageProblem(415, 'invalid_mime_type', fileRefusals.wrongKind)
export const diskFull = () => new StorageProblem(507, 'Insufficient Storage', fileRefusals.diskFull)
/** Also functions that store files pass it on in these words. */
export const noRoom = (message: string) =>
  Object.assign(new StorageProblem(413, 'Payload too large', message), { code: 'PT422' })
export const badRequest = (message: string) => new StorageProblem(400, 'invalid_request', message)

/** What the database refused, in the words of the protocol. */
export function problemOf(error: unknown): unknown {
  const code = error instanceof Error && 'code' in error ? error.code : undefined
  if (code === '42501') return notAllowed()
  if (code === readOnly) return new StorageProblem(403, 'Unauthorized', onlyLooking)
  if (code === '23505') return alreadyThere()
  if (code === '23503') return noBucket()
  return error
}

export function answerProblem({ statusCode, error, message }: StorageProblem): Response {
  return Response.json({ statusCode: String(statusCode), error, message }, { status: 400 })
}
