import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'

/** The page makes the previews of files itself, where it can read all that a browser shows. */
export default edgeFunction(async ({ userId }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  return { status: 'skipped' }
})
