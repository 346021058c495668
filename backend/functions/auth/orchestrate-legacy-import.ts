import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { resumeImport } from './oldWork/resumeImport'

/** Goes on with bringing over the designs that a person has at Glimmora. */
export default edgeFunction((call) => resumeImport(call, 'designs'))
