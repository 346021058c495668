import { edgeFunction } from '~/backend/server/functions/edgeFunction'

/** Says that the backend answers; the page asks it whether a lost connection is back. */
export default edgeFunction(async () => ({ ok: true }))
