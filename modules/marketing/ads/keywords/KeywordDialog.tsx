/*
 * Sets one bid for all the keywords it is given. For a single keyword, its text is the title, its
 * present bid fills the field and its ratings are shown. For several, the title counts them and
 * the field starts empty. Those who may not edit get neither the field nor the button, which
 * leaves them the ratings. The dialog closes once the change has succeeded.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { MoneyField } from '~/shared/ui/MoneyField'
import type { AdCampaign } from '~/modules/marketing/ads/adsData'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'
import { QualityBadge } from './KeywordBadges'
import type { AdKeyword } from './keywords'
import { useUpdateKeywordBids } from './useKeywordChanges'

type Props = { campaign: AdCampaign; keywords: AdKeyword[]; onClose: () => void }

/** How good a keyword is, and what a click on it may cost; for several only that. */
export function KeywordDialog({ campaign, keywords, onClose }: Props) {
  const { t } = useTranslation('ads')
  const { isAdEditor } = useAdPermissions()
  const update = useUpdateKeywordBids(campaign)
  const [first] = keywords
  // Undefined for several keywords, which is what all the `only?.` below rely on to leave out what
  // belongs to a single one.
  const only = keywords.length === 1 ? first : undefined
  // With `||`, a bid of 0 becomes null, so the field starts empty and not with 0. The check
  // refuses both alike.
  const { values, field, check } = useForm({ bid: only?.bid || null }, ({ bid }) => ({
    bid: !bid && t('keywords.bidNeeded', 'What may a click cost?'),
  }))
  const submit = () => {
    const { bid } = values
    // `check` puts the message at the field, while `!bid` also assures TypeScript that a number is
    // left for the order.
    if (!check() || !bid) return
    // Two keywords and a bid of 1.5 give two entries, each with its own id and 1.5, whatever their
    // bids were before.
    const changed = keywords.map(({ id }) => ({ id, bid }))
    update.mutate(changed, { onSuccess: onClose })
  }
  // A score of null means that there is no rating, and a sentence takes the place of this list.
  // For several keywords the score is undefined, not null, so neither of them appears.
  const ratings = [
    { label: t('quality.clicks', 'Expected clicks'), rating: only?.quality.clicks },
    { label: t('quality.ad', 'How well the ad fits'), rating: only?.quality.ad },
    { label: t('quality.page', 'The page behind it'), rating: only?.quality.page },
  ]
  return (
    <Dialog
      size="sm"
      title={
        only?.text ??
        t('keywords.bidsOf', { defaultValue: 'Change the bids of {{count}} keywords', count: keywords.length })
      }
      onClose={onClose}
      action={
        isAdEditor
          ? { label: t('keywords.changeBid', 'Change bid'), onClick: submit, loading: update.isPending }
          : undefined
      }
    >
      {only && only.quality.score !== null && (
        <dl className="mb-5 grid gap-2 text-sm">
          {ratings.map(({ label, rating }) => (
            <div key={label} className="flex items-center justify-between gap-3">
              <dt className="text-muted-foreground">{label}</dt>
              <dd>
                <QualityBadge rating={rating} />
              </dd>
            </div>
          ))}
        </dl>
      )}
      {only?.quality.score === null && (
        <p className="mb-5 text-sm text-muted-foreground">
          {t('quality.none', 'Google has seen too few searches to rate it')}
        </p>
      )}
      {isAdEditor && (
        <MoneyField {...field('bid')} label={t('keywords.bid', 'Bid')} currency={campaign.currency} min={0.01} />
      )}
    </Dialog>
  )
}
