import type { AdProgramSpec } from './adProgramSpec'

/** Google's kinds of campaign that a program can have. */
export const googleTypes = ['search', 'performance_max', 'display', 'youtube'] as const

/** The kinds that are built: those that were chosen, else search. */
export function googleCampaignTypes({ platformOverrides }: Pick<AdProgramSpec, 'platformOverrides'>): string[] {
  const { campaignTypes = [], campaignType } = platformOverrides?.google ?? {}
  if (campaignTypes.length > 0) return campaignTypes
  return [campaignType || 'search']
}
