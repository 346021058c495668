import { edgeFunction } from '~/backend/server/functions/edgeFunction'

/** Whether mail to others leaves this copy, or waits in the outbox. */
export default edgeFunction(async () => ({ isConnected: Boolean(process.env.SMTP_URL) }))
