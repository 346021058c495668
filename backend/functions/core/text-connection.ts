import { edgeFunction } from '~/backend/server/functions/edgeFunction'

/** Whether text messages leave this copy. */
export default edgeFunction(async () => ({ isConnected: Boolean(process.env.TEXTS_ADDRESS) }))
