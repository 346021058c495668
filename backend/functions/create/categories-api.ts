import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { readCategories } from './templates/readCategories'

/** The same as `categories-tree-api`, under the name by which portals and figures ask for it. */
export default edgeFunction(readCategories)
