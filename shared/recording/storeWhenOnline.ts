import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { whenOnline } from '~/packages/core/offline/whenOnline'

/** Tries until the network is no longer what keeps it back. */
export async function storeWhenOnline(store: () => Promise<void>): Promise<void> {
  for (;;) {
    try {
      return await store()
    } catch (error) {
      if (!isNetworkFailure(error)) throw error
      await whenOnline()
      await new Promise((resolve) => setTimeout(resolve, 3000))
    }
  }
}
