import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { readCategories } from './templates/readCategories'

/** The categories of the shared templates for everyone, signed in or not: a list, or with `tree=true` each with those below it. */
export default edgeFunction(readCategories)
