import { createHmac } from 'node:crypto'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'

/** What the database keeps of a mailed code: it fits one entry alone. */
export const codeHash = ({ backend: { secrets } }: FunctionCall, entryId: string, code: string): string =>
  createHmac('sha256', secrets.signingKey).update(`sign link code ${entryId} ${code}`).digest('hex')
