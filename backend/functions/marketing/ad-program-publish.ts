import * as v from 'valibot'
import { adPlatforms } from '~/packages/core/marketing/adPlatforms'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import {
  changeAccount,
  pauseProgram,
  publishProgram,
  resetProgram,
  reviewProgram,
  startProgram,
} from './ads/programs/publishProgram'

const uuid = v.pipe(v.string(), v.uuid())
const platforms = v.optional(v.pipe(v.array(v.picklist(adPlatforms)), v.minLength(1), v.maxLength(4)))

const order = v.variant('action', [
  v.object({ action: v.picklist(['publish', 'start', 'pause']), program_id: uuid, platforms }),
  v.object({
    action: v.literal('change_account'),
    program_id: uuid,
    platform_id: uuid,
    account_id: v.pipe(v.string(), v.nonEmpty(), v.maxLength(200)),
  }),
  v.object({ action: v.literal('reset'), program_id: uuid }),
  v.object({ action: v.literal('review'), program_id: uuid }),
])

/** What is done with a program at its networks: looked at, built paused, started, paused, moved to another account. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const sent = await readBody(call.request, order)
  const { program_id: id } = sent
  if (sent.action === 'change_account') return changeAccount(call, id, sent.platform_id, sent.account_id)
  if (sent.action === 'reset') return resetProgram(call, id)
  if (sent.action === 'review') return reviewProgram(call, id)
  if (sent.action === 'start') return startProgram(call, id, sent.platforms)
  if (sent.action === 'pause') return pauseProgram(call, id, sent.platforms)
  return publishProgram(call, id, sent.platforms)
})
