/*
 * Offers two analyses of a campaign on request: why it performs as it does, and which audience it
 * could reach instead. Each button starts its own mutation, and the answers are drawn from the
 * mutations' data, so nothing is shown until one is pressed. A suggested audience can be taken
 * over into a copy of the campaign, which opens as a prefilled form; the campaign itself is left
 * alone.
 */
import { copyName } from '~/shared/records/copyNames'
import { Sparkles, ThumbsDown, ThumbsUp, Wand2, type LucideIcon } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { canCopyAd } from '~/modules/marketing/ads/ads'
import type { AdCampaign } from '~/modules/marketing/ads/adsData'
import { AdCampaignDialog } from '~/modules/marketing/ads/campaign/AdCampaignDialog'
import { adFormOf, newAdText, type AdForm } from '~/modules/marketing/ads/campaign/adForm'
import { useGenders } from '~/modules/marketing/ads/targeting/GenderField'
import { useAnalyzeAdPerformance, useHasAdOptimizer, useSuggestAdAudience, type AdAudience } from './useAdOptimizer'

/** Why a campaign does as it does, and whom it could reach instead. */
export function CampaignAdvice({ campaign }: { campaign: AdCampaign }) {
  const { t } = useTranslation('ads')
  const isOffered = useHasAdOptimizer()
  const analyse = useAnalyzeAdPerformance(campaign.currency)
  const suggest = useSuggestAdAudience()
  // The name of the campaign is what the suggestion gets as its product information.
  const { id, objective, name } = campaign
  // Without an id at the ad network there is nothing to offer. The hooks above must run before
  // this return, so that their order stays the same.
  if (!isOffered || !campaign.external_campaign_id) return null
  const judged = analyse.data
  // Both buttons call mutateAsync, whose promise rejects on failure; the empty catch keeps that
  // from surfacing as an unhandled rejection. An audience appears only if it has a reasoning and
  // at least one interest.
  return (
    <section aria-label={t('advice.title', 'Advice')} className="mb-5">
      <div className="flex flex-wrap gap-2">
        <Button
          size="sm"
          icon={Sparkles}
          loading={analyse.isPending}
          onClick={() => analyse.mutateAsync({ campaignId: id }).catch(() => undefined)}
        >
          {t('advice.why', 'Why these results?')}
        </Button>
        <Button
          size="sm"
          icon={Sparkles}
          loading={suggest.isPending}
          onClick={() => suggest.mutateAsync({ campaignId: id, objective, productInfo: name }).catch(() => undefined)}
        >
          {t('advice.whom', 'Who to reach instead?')}
        </Button>
      </div>
      {judged && (
        <div className="mt-3 rounded-lg border p-4 text-sm">
          <p className="font-medium">{judged.summary}</p>
          <Points icon={ThumbsUp} tone="text-green-text" points={judged.strengths} />
          <Points icon={ThumbsDown} tone="text-red-text" points={judged.weaknesses} />
          <Points icon={Wand2} tone="text-purple-text" points={judged.recommendations} />
          {judged.predicted_improvement > 0 && (
            <p className="mt-3 text-xs text-muted-foreground">
              {t('advice.could', 'That could bring about {{percent}}% more.', {
                percent: Math.round(judged.predicted_improvement),
              })}
            </p>
          )}
        </div>
      )}
      {suggest.data?.reasoning !== undefined && suggest.data.interests.length > 0 && (
        <Audience campaign={campaign} audience={suggest.data} />
      )}
    </section>
  )
}

function Points({ icon: Icon, tone, points }: { icon: LucideIcon; tone: string; points: string[] }) {
  // An empty list draws nothing, not even its top margin.
  if (points.length === 0) return null
  return (
    <ul className="mt-3 grid gap-1.5">
      {points.map((point) => (
        <li key={point} className="flex gap-2">
          <Icon size={16} className={`mt-0.5 shrink-0 ${tone}`} aria-hidden />
          {point}
        </li>
      ))}
    </ul>
  )
}

/** A running campaign keeps its audience: a copy of it begins with the new one. */
function copyFor(campaign: AdCampaign, { interests, demographics }: AdAudience): AdForm {
  const form = adFormOf(campaign)
  // The copied ads get fresh ids, so they are not taken for the ads of the original.
  const ads = form.creatives.map((ad) => ({ ...ad, id: crypto.randomUUID() }))
  // The order of the spreads matters: the copy starts from the old form, then the new interests
  // and demographics replace the old ones, and all other targeting stays. The start date is
  // emptied, and a campaign without ads gets one blank ad.
  return {
    ...form,
    name: copyName(form.name),
    start_date: null,
    creatives: ads.length > 0 ? ads : [newAdText()],
    targeting: { ...form.targeting, interests, ...demographics },
  }
}

function Audience({ campaign, audience }: { campaign: AdCampaign; audience: AdAudience }) {
  const { t } = useTranslation('ads')
  const genders = useGenders()
  // Holds the prepared form and also decides whether the dialog is open. It is built on the click,
  // and closing discards it, so the next click makes a new copy.
  const [start, setStart] = useState<AdForm>()
  const { interests, behaviors, demographics, reasoning } = audience
  const { age_min, age_max } = demographics
  // An upper age of 65 stands for everyone older as well: 25 and 65 give "25–65+", 25 and 44 give
  // "25–44".
  const ages = `${age_min}–${age_max === 65 ? '65+' : age_max}`
  // If the suggestion names no gender, the headline falls back to the label for 'all'. The button
  // for a copy depends on canCopyAd, but the suggestion can be read either way.
  return (
    <div className="mt-3 rounded-lg border p-4 text-sm">
      <p className="font-medium">{[genders[demographics.genders[0] ?? 'all'], ages, ...interests].join(' · ')}</p>
      {behaviors.length > 0 && <p className="mt-1 text-muted-foreground">{behaviors.join(' · ')}</p>}
      <p className="mt-2">{reasoning}</p>
      {canCopyAd(campaign) && (
        <div className="mt-3 flex flex-wrap items-center gap-3">
          <Button size="sm" onClick={() => setStart(copyFor(campaign, audience))}>
            {t('advice.use', 'Use this audience')}
          </Button>
          <span className="text-xs text-muted-foreground">
            {t('advice.useText', 'In a copy of the campaign, which you start yourself')}
          </span>
        </div>
      )}
      {start && <AdCampaignDialog start={start} onClose={() => setStart(undefined)} />}
    </div>
  )
}
