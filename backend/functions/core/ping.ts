import { edgeFunction } from '~/backend/server/functions/edgeFunction'

/** Says that the backend answers, with its database; the page asks it whether a lost connection is back. */
export default edgeFunction(async ({ backend }) => {
  await backend.database.query('select')
  return { ok: true }
})
