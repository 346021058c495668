import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'
import { perMinute } from '~/backend/server/links/openLink'
import { checkAnswers, checkPictures } from './signing/checkAnswers'
import { attachedTo, noteEntry, openVisit } from './signLinks/visits'

const tries = perMinute(30)
const body = v.object({
  /** By the ids of the fields. What kind of field each one is stands in the version that was signed. */
  fieldValues: v.record(v.string(), v.pipe(v.string(), v.maxLength(1_000_000))),
})

/** Signs, once. Who signs what is known from the browser that has confirmed its address, and never from the request. */
export default edgeFunction(async (call) => {
  const entry = await openVisit(call, new URL(call.request.url).searchParams.get('visit'), tries)
  const { fieldValues } = await readBody(call.request, body)
  await checkPictures(fieldValues)
  return call.asService(async (sql) => {
    const [held] = await sql.query<{ status: string }>(
      'select status from inkvalor_powerform_submissions where id = $1 for update',
      [entry.id],
    )
    // The first press has done it, though its answer was lost.
    if (held?.status === 'completed') return { success: true }
    if (held?.status !== 'in_progress') throw new FunctionProblem(409, 'The time to sign this document is over')
    // The paper bears the address that was confirmed, whatever a page sends.
    const own = entry.fields.flatMap(({ id, type }) => (type === 'email' ? [[id, entry.signer_email]] : []))
    const given = { ...fieldValues, ...Object.fromEntries(own) }
    const answers = await checkAnswers(sql, { fields: entry.fields, attached: attachedTo(entry) }, given)
    await sql.query(
      `update inkvalor_powerform_submissions set status = 'completed', completed_at = now(), answers = $2 where id = $1`,
      [entry.id, answers],
    )
    await noteEntry(sql, call, entry.id, 'signed', 'Signed the document')
    await runLater(sql, 'finish-sign-link-entry', { id: entry.id, workspace_id: entry.workspace_id }, { key: entry.id })
    return { success: true }
  })
})
