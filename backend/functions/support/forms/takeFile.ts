import { type FunctionCall, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { limiter, sharedLimiter } from '~/backend/server/limiter'
import type { OpenLink } from '~/backend/server/links/openLink'
import type { ContactFormField } from '~/packages/core/forms/contactForm'
import { normalizeFileConfig } from '~/packages/core/forms/uploadPolicy'
import { storeVisitorFile, type VisitorFile } from './visitorFile'

const day = 24 * 60 * 60_000
const ofMachine = limiter(100, day)
const ofWorkspace = sharedLimiter('files of forms', 2000, day)

export const folderOf = (link: OpenLink): string => `${link.workspace_id}/forms/${link.id}/`

/** Takes a file for a field of a form, before its answers are taken. */
export async function takeFile(
  call: FunctionCall,
  link: OpenLink,
  field: ContactFormField,
  file: File,
): Promise<VisitorFile> {
  if (
    !ofMachine.take(`${link.id} ${call.from}`) ||
    !(await ofWorkspace.take(call.backend.database, link.workspace_id))
  ) {
    throw new FunctionProblem(429, 'Too many files for today. Try again tomorrow')
  }
  return storeVisitorFile(call.backend, {
    folder: folderOf(link),
    name: file.name,
    bytes: Buffer.from(await file.arrayBuffer()),
    policy: normalizeFileConfig(field.fileConfig),
    about: { field: field.key },
  })
}
