import type { AdText } from '~/modules/marketing/ads/campaign/adForm'

export type AdCopy = { headlines: string[]; descriptions: string[]; call_to_actions: string[] }

/** Gives each ad the next of the texts, and begins again after the last. Without one an ad keeps its own. */
export function withCopy(ads: AdText[], { headlines, descriptions, call_to_actions: buttons }: AdCopy): AdText[] {
  if (headlines.length === 0) return ads
  return ads.map((ad, at) => ({
    ...ad,
    headline: headlines[at % headlines.length] || ad.headline,
    description: descriptions[at % descriptions.length] || ad.description,
    call_to_action: buttons[at % buttons.length] || ad.call_to_action,
  }))
}

/** Gives the ads that still stand there the texts back that they had. */
export const withTextsOf = (ads: AdText[], before: AdText[]): AdText[] =>
  ads.map((ad) => {
    const old = before.find(({ id }) => id === ad.id)
    return old
      ? { ...ad, headline: old.headline, description: old.description, call_to_action: old.call_to_action }
      : ad
  })
