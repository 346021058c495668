import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { answerDrive } from './drives/answerDrive'

/** Lists and reads what lies in the caller's Dropbox. */
export default edgeFunction((call) => answerDrive(call, 'dropbox'))
