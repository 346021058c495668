import { askProvider, type ProviderFields } from '~/backend/functions/phones/provider/providerAccount'
import type { BusinessProfile } from '~/packages/core/phones/businessProfile'
import { brandAddress, brandSteps, campaignAddress, campaignSteps, type Done } from './registrationSteps'

type Outcome = { status: 'approved' | 'rejected' | 'failed'; problem?: string } | { isWaiting: true }
type Told = {
  sid?: string
  status?: string
  campaign_status?: string
  message?: string
  failure_reason?: string | null
  errors?: { description?: string }[]
}

/** A refusal is an answer. Without one, the job is tried again. */
async function ask(url: string, fields?: ProviderFields): Promise<{ isRefused: boolean; told: Told }> {
  const answer = await askProvider(url, fields)
  if (!answer || answer.status >= 500 || answer.status === 429) throw new Error('The provider gave no answer')
  const told: Told = await answer.json().catch(() => ({}))
  return { isRefused: !answer.ok || told.status === 'noncompliant', told }
}

/** Does what is left to be done of a registration, and tells `keep` of each part. */
export async function followRegistration(
  profile: BusinessProfile,
  before: Done,
  keep: (done: Done) => Promise<unknown>,
): Promise<Outcome> {
  const done = { ...before }
  const take = async (steps: typeof brandSteps): Promise<Outcome | undefined> => {
    for (const { name, url, fields } of steps) {
      if (done[name]) continue
      // oxlint-disable-next-line no-await-in-loop -- each needs the one before
      const { isRefused, told } = await ask(url(done), fields(profile, done))
      if (isRefused) return { status: 'failed', problem: told.message ?? 'The provider did not accept these details' }
      done[name] = told.sid ?? 'done'
      // oxlint-disable-next-line no-await-in-loop
      await keep(done)
    }
    return undefined
  }
  const refusal = await take(brandSteps)
  if (refusal) return refusal
  const { told: brand } = await ask(brandAddress(done))
  if (brand.status === 'FAILED')
    return { status: 'rejected', problem: brand.failure_reason ?? brand.errors?.[0]?.description }
  if (brand.status !== 'APPROVED') return { isWaiting: true }
  const second = await take(campaignSteps)
  if (second) return second
  const { told: campaign } = await ask(campaignAddress(done))
  if (campaign.campaign_status === 'VERIFIED') return { status: 'approved' }
  if (campaign.campaign_status === 'FAILED') return { status: 'rejected', problem: campaign.errors?.[0]?.description }
  return { isWaiting: true }
}
