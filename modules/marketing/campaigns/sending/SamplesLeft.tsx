import { Link } from 'react-router'
import { campaignAddress, designAddress } from '~/modules/marketing/campaigns/campaigns'
import type { Campaign } from '~/modules/marketing/campaigns/campaignsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { leftAddress } from '~/shared/builder/goToLeft'
import type { SampleLeft } from '~/shared/builder/samplesLeft'
import { useLeftWords } from '~/shared/builder/useLeftWords'

type Props = { campaign: Campaign; left: SampleLeft[] }

const most = 8

/** What still stands in the mail as its blocks brought it. Each leads to its place. */
export function SamplesLeft({ campaign, left }: Props) {
  const { t } = useTranslation('marketing')
  const say = useLeftWords()
  if (left.length === 0) return null
  const addressOf = (at: number) =>
    campaign.design_id ? designAddress(campaign) + leftAddress(at) : `${campaignAddress(campaign.id)}/edit`
  // What keeps the mail from leaving comes first.
  const found = left.map((one, at) => ({ ...one, at })).toSorted((one, other) => rankOf(one) - rankOf(other))
  return (
    <section role={left.some(({ kind }) => kind === 'link') ? 'alert' : undefined} className="mt-3 text-sm">
      <h3 className="font-medium">{t('samples.title', 'Before readers see it')}</h3>
      <ul className="mt-1 grid gap-0.5">
        {found.slice(0, most).map((one) => (
          <li key={one.at}>
            <Link
              to={addressOf(one.at)}
              className={`underline-offset-2 hover:underline ${one.kind === 'link' ? 'text-red-text' : 'text-amber-text'}`}
            >
              {say(one)}
            </Link>
          </li>
        ))}
      </ul>
      {found.length > most && (
        <p className="text-muted-foreground">
          {t('builder:left.more', {
            count: found.length - most,
            defaultValue_one: 'and 1 more',
            defaultValue_other: 'and {{count}} more',
          })}
        </p>
      )}
    </section>
  )
}

const rankOf = ({ kind }: SampleLeft) => (kind === 'link' ? 0 : 1)
