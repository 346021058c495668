import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { searchPexels } from './stock/searchPexels'

export default edgeFunction((call) => searchPexels(call))
