import { PDFDocument } from '@cantoo/pdf-lib'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { embedPicture, pngSize } from '~/packages/core/pdf/embedPicture'
import type { EnvelopeField, FieldType } from '~/packages/core/signing/envelopeFields'

const picture = /^data:image\/png;base64,[A-Za-z0-9+/]+=*$/

const forms: Partial<Record<FieldType, RegExp>> = {
  signature: picture,
  initials: picture,
  date: /^\d{4}-\d\d-\d\d$/,
  checkbox: /^true$/,
}

/** In all signatures and initials of one answer, however many fields ask for them. */
const mostDots = 12_000_000

/** Looks at the pictures among the answers. One that no program can draw would keep the finished paper from being made. */
export async function checkPictures(given: Record<string, string>): Promise<void> {
  const pictures = new Set(
    Object.values(given).flatMap((answer) => (picture.test(answer.trim()) ? [answer.trim()] : [])),
  )
  const files = [...pictures].map((address) => Buffer.from(address.slice(address.indexOf(',') + 1), 'base64'))
  const dots = files.map((file) => pngSize(file)).reduce((sum, size) => sum + (size ? size.width * size.height : 0), 0)
  if (dots > mostDots) throw new FunctionProblem(422, 'The signature is too large. Sign again')
  try {
    // oxlint-disable-next-line no-await-in-loop -- one after the other, so that they take little memory
    for (const file of files) await embedPicture(await PDFDocument.create(), file)
  } catch {
    throw new FunctionProblem(422, 'The signature could not be read. Sign again')
  }
}

/**
 * The answers to a person's own fields, once all that are required are there. `attached` is the folder of their files. Their
 * pictures went through `checkPictures` before the transaction.
 */
export async function checkAnswers(
  sql: Sql,
  { fields: own, attached }: { fields: Pick<EnvelopeField, 'id' | 'type' | 'required'>[]; attached: string },
  given: Record<string, string>,
): Promise<Record<string, string>> {
  const missing = own.filter(({ id, required }) => required && !given[id]?.trim()).length
  if (missing > 0) throw new FunctionProblem(422, `Please complete all required fields (${missing} remaining)`)
  const answers: Record<string, string> = {}
  for (const { id, type } of own) {
    const answer = given[id]?.trim()
    if (!answer) continue
    if (forms[type]?.test(answer) === false || (!forms[type] && answer.length > 2000)) {
      throw new FunctionProblem(422, 'A field holds something that does not belong there. Fill it in again')
    }
    answers[id] = answer
  }
  const files = own.flatMap(({ id, type }) => (type === 'attachment' && answers[id]) || [])
  const stored = await sql.query<{ name: string }>(
    `select name from storage.objects where bucket_id = 'agreement-files' and name = any ($1) and starts_with(name, $2)`,
    [files, attached],
  )
  if (stored.length < new Set(files).size) throw new FunctionProblem(422, 'An attached file is gone. Attach it again')
  return answers
}
