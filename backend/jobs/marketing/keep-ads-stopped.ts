import { pauseForgottenAds } from '~/backend/functions/marketing/ads/pauseForgottenAds'
import { repeatedJob } from '~/backend/server/jobs/job'

/** Asks again and again: one network or another does not answer the first time. */
export default repeatedJob(5, (job) => pauseForgottenAds(job))
