import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { readCreator } from './shortPosts/coach'
import { trendsFor } from './shortPosts/seasons'

/** What fits the time of the year where somebody is, and the next holidays there. */
export default edgeFunction(async (call) => ({
  trends: trendsFor(await readCreator(call), new Date().toISOString().slice(0, 10)),
}))
