import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { launch, launchCampaign } from './letters/launchCampaign'

/** Starts a campaign, by whoever is signed in. */
export default edgeFunction(async (call) => launchCampaign(call, await readBody(call.request, launch)))
