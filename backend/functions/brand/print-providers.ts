import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { printProviders } from '~/packages/core/storefront/printProviders'
import { connectionOf } from './shops/printing'

/** Who prints for the shops of this copy, and whether orders reach them by themselves. */
export default edgeFunction(async ({ userId }) => {
  if (!userId) throw new FunctionProblem(401, 'Nobody is signed in')
  return {
    providers: printProviders.map((provider) => ({ ...provider, isConnected: connectionOf(provider) !== undefined })),
  }
})
