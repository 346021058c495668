import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { publicPushKey } from '~/backend/server/push/pushKey'

/** The key for which browsers subscribe to notices. */
export default edgeFunction(async ({ backend }) => ({ key: publicPushKey(backend.secrets) }))
