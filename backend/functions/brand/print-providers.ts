import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { printProviders } from '~/packages/core/storefront/printProviders'
import type { PrintProvider } from '~/packages/core/storefront/shop'
import { connectionOf, takesOrders } from './shops/printing'

/** Who prints for the shops of this copy, and whether orders reach them by themselves. */
export default edgeFunction(async ({ userId, asService }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  return asService(async (sql) => {
    const providers: (PrintProvider & { isConnected: boolean })[] = []
    for (const provider of printProviders) {
      // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
      const isConnected = connectionOf(provider) !== undefined && (await takesOrders(sql, provider))
      providers.push({ ...provider, isConnected })
    }
    return { providers }
  })
})
