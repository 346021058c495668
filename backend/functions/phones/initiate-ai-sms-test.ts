/*
 * Sends a first text from a number whose texts the AI answers to one that an administrator enters,
 * and answers the ids of that text and its thread.
 */
import * as v from 'valibot'
import { requireAdministrator } from '~/backend/functions/phones/provider/requireAdministrator'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { takeRecipient } from '~/backend/server/outbox/takeText'
import { beginText } from './texts/beginText'

/**
 * The recipient needs a plus sign and 7 to 15 digits, the first not 0; spaces or a national form
 * are refused.
 */
const request = v.object({
  phoneNumberId: v.pipe(v.string(), v.uuid()),
  to: v.pipe(v.string(), v.regex(/^\+[1-9]\d{6,14}$/)),
})

/** Texts somebody from a number whose texts the AI answers: what they write back shows what customers get. */
export default edgeFunction(async (call) => {
  const { phoneNumberId, to } = await readBody(call.request, request)
  // A number that is gone, out of the caller's sight or without SMS gives no row, so all three end
  // in the same 404.
  const [number] = await call.asCaller((sql) =>
    sql.query<{ workspace_id: string; name: string }>(
      `select n.workspace_id, coalesce(w.brand_name, w.name) as name from phone_numbers n join workspaces w on w.id = n.workspace_id
       where n.id = $1 and n.is_sms_enabled`,
      [phoneNumberId],
    ),
  )
  if (!number) throw new FunctionProblem(404, 'The AI doesn’t answer SMS at this number')
  await requireAdministrator(call, number.workspace_id)
  return call.asService(async (sql) => {
    const answered = 'select from phone_numbers where workspace_id = $1 and phone_number = $2 and is_sms_enabled'
    // The AI would answer itself.
    if ((await sql.query(answered, [number.workspace_id, to])).length > 0)
      throw new FunctionProblem(
        422,
        `This is your AI phone number (${to}). Please enter YOUR personal mobile number to receive the test SMS.`,
      )
    // Stands after the check above, so a refused recipient never gets here, and before the text is
    // begun.
    await takeRecipient(sql, 'test texts', number.workspace_id, to)
    const id = await beginText(sql, phoneNumberId, to, `${number.name}: Ask something, and our AI answers.`)
    // beginText gives just the id of the text, so the thread is read from its row; without one,
    // threadId is undefined.
    const thread = 'select thread_id from hub_communication_logs where id = $1'
    return { id, threadId: (await sql.query<{ thread_id: string }>(thread, [id]))[0]?.thread_id }
  })
})
