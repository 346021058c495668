import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { searchPexels } from './stock/searchPexels'

/** Films alone. */
export default edgeFunction((call) => searchPexels(call, 'videos'))
