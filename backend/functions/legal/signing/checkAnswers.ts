import { PDFDocument } from '@cantoo/pdf-lib'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import type { EnvelopeField, FieldType } from '~/packages/core/signing/envelopeFields'

const picture = /^data:image\/png;base64,[A-Za-z0-9+/]+=*$/

const forms: Partial<Record<FieldType, RegExp>> = {
  signature: picture,
  initials: picture,
  date: /^\d{4}-\d\d-\d\d$/,
  checkbox: /^true$/,
}

/** A picture that no program can draw would keep the finished paper from being made. */
async function canBeDrawn(answer: string): Promise<boolean> {
  try {
    await (await PDFDocument.create()).embedPng(answer)
    return true
  } catch {
    return false
  }
}

/** The answers to a person's own fields, once all that are required are there. `attached` is the folder of their files. */
export async function checkAnswers(
  sql: Sql,
  { fields: own, attached }: { fields: EnvelopeField[]; attached: string },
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
  const isOf = (...types: FieldType[]) => own.flatMap(({ id, type }) => (types.includes(type) && answers[id]) || [])
  const pictures = await Promise.all([...new Set(isOf('signature', 'initials'))].map(canBeDrawn))
  if (pictures.includes(false)) throw new FunctionProblem(422, 'The signature could not be read. Sign again')
  const files = isOf('attachment')
  const stored = await sql.query<{ name: string }>(
    `select name from storage.objects where bucket_id = 'agreement-files' and name = any ($1) and starts_with(name, $2)`,
    [files, attached],
  )
  if (stored.length < new Set(files).size) throw new FunctionProblem(422, 'An attached file is gone. Attach it again')
  return answers
}
