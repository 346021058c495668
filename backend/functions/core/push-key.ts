import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { publicPushKey } from '~/backend/server/push/pushKey'
import { reachedPhones } from '~/backend/server/push/sendToDevice'

/** The key for which browsers subscribe to notices, and which phones get them. */
export default edgeFunction(async ({ backend }) => ({ key: publicPushKey(backend.secrets), phones: reachedPhones() }))
