import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'

/** From Gmail mail is only sent: there is nothing to fetch. */
export default edgeFunction(async ({ userId }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  return { isStarted: false, isSendOnly: true }
})
