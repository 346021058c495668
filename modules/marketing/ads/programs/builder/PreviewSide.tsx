/*
 * Shows the ad as one chosen network would display it and lists what that network gets from the
 * program. PreviewSide settles which network is shown and passes it to Look, for the picture of
 * the ad, and to Gets, for the list. Both work from the spec in the draft, so edits appear as the
 * spec changes. Gets also draws on the compilation and the issues that the caller has worked out.
 * Choosing a network here is local and changes nothing in the program.
 */
import { Check, CircleAlert, Minus } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { buttonAt } from '~/packages/core/marketing/adButtons'
import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { budgetOf, takesField } from '~/packages/core/marketing/programs/buildAdProgram'
import { googleCampaignTypes } from '~/packages/core/marketing/programs/googleCampaignTypes'
import { notTaken, type TargetingField } from '~/packages/core/marketing/programs/notTaken'
import { mediaFor, textsFor } from '~/packages/core/marketing/programs/platformCompiler'
import type { ReviewIssue } from '~/packages/core/marketing/programs/programReadiness'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { TextLink } from '~/shared/ui/TextLink'
import { adPlatformNames, formatAdMoney } from '~/modules/marketing/ads/ads'
import { useAdButtons } from '~/modules/marketing/ads/campaign/useAdButtons'
import { useAdPictures } from '~/modules/marketing/ads/campaign/useAdPictures'
import { AdPreview } from '~/modules/marketing/ads/preview/AdPreview'
import { placeOfField, programAddress } from '~/modules/marketing/ads/programs/programs'
import { coinsIn } from './shareLook'
import type { StepProps } from './stepProps'
import { libraries } from './textLengths'

/** The ad as each network shows it, and what that network gets of the program. */
export function PreviewSide(props: StepProps) {
  const { t } = useTranslation('adPrograms')
  const { networks } = props
  // Remembers the last pick, even if that network has since left the program. What is displayed is
  // always worked out anew from it in the next line.
  const [chosen, setChosen] = useState<AdPlatform>()
  // The pick counts as long as the network takes part. If TikTok was picked and then leaves Google
  // and Meta behind, Google is shown, being first. With no network at all the ad is drawn as
  // Google's, and the list of what it gets is left out.
  const shown = networks.find((one) => one === chosen) ?? networks[0] ?? 'google'
  return (
    <>
      {networks.length > 1 && (
        <div className="grid h-14 items-center">
          <SegmentedRadioGroup
            hideLabel
            isWide
            label={t('preview.at', 'As shown at')}
            value={shown}
            onChange={setChosen}
            options={networks.map((value) => ({ value, label: adPlatformNames[value] }))}
          />
        </div>
      )}
      <div className="mx-auto mt-3 w-full max-w-84">
        <Look {...props} network={shown} />
        {networks.length > 0 && <Gets {...props} network={shown} />}
      </div>
    </>
  )
}

type At = StepProps & { network: AdPlatform }

function Look({ draft: { spec }, platforms, network }: At) {
  // Typed with plain strings as keys, because the button looked up below is any string. One
  // without a translation is shown in its own words.
  const buttons: Record<string, string> = useAdButtons()
  const { currentWorkspace } = useCurrentWorkspace()
  const { brand, creative } = spec
  // The first of the media meant for this network, or undefined when there are none.
  const [picture] = mediaFor(spec, network)
  const pictures = useAdPictures([picture?.asset_id ?? null])
  const account = platforms.find((one) => one.platform === network)
  // The first option of the program counts, and 'Learn More' when there is none. buttonAt then
  // turns it into the button for this network.
  const button = buttonAt(network, creative.ctaOptions?.[0] ?? 'Learn More')
  // Meta and TikTok show the primary texts where the other networks show descriptions, and TikTok
  // is given no headlines.
  const main = textsFor(creative.primaryTextLibrary, network)
  const descriptions = textsFor(creative.descriptionLibrary, network)
  // Among what people search for an ad has words alone.
  const isSearch = network === 'google' && googleCampaignTypes(spec)[0] === 'search'
  // The mediaUrl has three cases: undefined for a search ad, which has no picture; null when there
  // is no picture or its address is not known yet; otherwise the address. The company name is the
  // first one present of account, product and workspace.
  return (
    <AdPreview
      variant="mobile"
      platform={network}
      headlines={network === 'tiktok' ? [] : textsFor(creative.headlineLibrary, network)}
      descriptions={network === 'meta' || network === 'tiktok' ? main : descriptions}
      finalUrls={[creative.landingPages[0]?.url ?? brand.websiteUrl ?? '']}
      mediaUrl={isSearch ? undefined : ((picture?.asset_id && pictures[picture.asset_id]) ?? null)}
      callToAction={buttons[button] ?? button}
      companyName={account?.account_name ?? brand.productName ?? currentWorkspace?.name}
    />
  )
}

/** What is built there, what cannot be taken along, and what is missing. */
function Gets({ program, draft: { spec }, networks, network, compilation, issues }: At) {
  const { t, i18n } = useTranslation('adPrograms')
  const unused = useUnusedWords(adPlatformNames[network])
  // The budget is split over all networks in use and this one's part is picked out, so that the
  // amount shown is its part beside the others.
  const part = budgetOf(spec, networks).networks.find((one) => one.platform === network)
  // Google gets one campaign for each chosen kind, any other network a single one.
  const campaigns = network === 'google' ? googleCampaignTypes(spec).length : 1
  const { creative, budget } = spec
  // A library that this network does not take adds nothing to the count. If one gives 3 texts,
  // another 2, and a third is not taken, the result is 5.
  const texts = libraries.flatMap((one) =>
    takesField(network, `creative.${one}`) ? textsFor(creative[one], network) : [],
  ).length
  const pictures = mediaFor(spec, network).length
  // Joins the counts in the way of the user's language. In English, 5 texts and 2 images become "5
  // texts and 2 images".
  const list = new Intl.ListFormat(i18n.language, { type: 'conjunction' })
  const amount = formatAdMoney(part?.daily ?? 0, { currency: budget.currency, decimals: coinsIn(part?.daily ?? 0) })
  // Compared with the fields that the compilation mapped for this network. If it has no result
  // there, an empty list is passed.
  const left = notTaken(spec, network, compilation.results[network]?.fieldsMapped ?? [])
  // Errors alone, and just those tied to this network. Warnings and issues that name no network do
  // not appear in this list.
  const missing = issues.filter((one) => one.level === 'error' && one.platform === network)
  return (
    <section className="mt-7">
      <h3 className="text-sm font-semibold">
        {t('preview.gets', '{{network}} gets', { network: adPlatformNames[network] })}
      </h3>
      <ul className="mt-2 grid gap-2 text-sm">
        <Line icon={<Check size={16} className="mt-0.5 shrink-0 text-green-text" aria-hidden />}>
          {t('preview.campaigns', {
            defaultValue_one: '1 campaign with {{amount}} a day, built paused',
            defaultValue_other: '{{count}} campaigns with {{amount}} a day, built paused',
            count: campaigns,
            amount,
          })}
        </Line>
        {texts + pictures > 0 && (
          <Line icon={<Check size={16} className="mt-0.5 shrink-0 text-green-text" aria-hidden />}>
            {list.format([
              t('preview.texts', { defaultValue_one: '1 text', defaultValue_other: '{{count}} texts', count: texts }),
              ...(pictures > 0
                ? [
                    t('preview.pictures', {
                      defaultValue_one: '1 image',
                      defaultValue_other: '{{count}} images',
                      count: pictures,
                    }),
                  ]
                : []),
            ])}
          </Line>
        )}
        {left.map((field) => (
          <Line key={field} isQuiet icon={<Minus size={16} className="mt-0.5 shrink-0" aria-hidden />}>
            {unused[field]}
          </Line>
        ))}
        {missing.map((issue) => (
          <Missing key={issue.message} issue={issue} programId={program.id} />
        ))}
      </ul>
    </section>
  )
}

/**
 * One row of the list. The quiet look is for what is left out, as that is worth knowing but needs
 * no action.
 */
const Line = ({ icon, isQuiet, children }: { icon: ReactNode; isQuiet?: boolean; children: ReactNode }) => (
  <li className={isQuiet ? 'flex gap-2.5 text-muted-foreground' : 'flex gap-2.5'}>
    {icon}
    <span className="min-w-0">{children}</span>
  </li>
)

/**
 * A component of its own because the message is read through a hook, and hooks may not be called
 * inside the map over the issues.
 */
function Missing({ issue, programId }: { issue: ReviewIssue; programId: string }) {
  const message = useStoredRefusal(issue.message)
  // An issue that names a field becomes a link to the step and the place where it is filled in.
  // Without a field there is nowhere to lead, so the message stays plain text.
  const place = issue.field ? placeOfField(issue.field) : undefined
  return (
    <Line icon={<CircleAlert size={16} className="mt-0.5 shrink-0 text-red-text" aria-hidden />}>
      {place ? (
        <TextLink isPlain to={`${programAddress(programId, place.step)}#${place.anchor}`}>
          {message}
        </TextLink>
      ) : (
        message
      )}
    </Line>
  )
}

/** What a network cannot take, in words. */
function useUnusedWords(network: string): Record<TargetingField, string> {
  // The return type asks for a sentence for each TargetingField. A field added to that type fails
  // the type check here until it has words, so the lookup in Gets cannot come up empty.
  const { t } = useTranslation('adPrograms')
  return {
    keywordGroups: t('unused.keywords', 'Keywords are not used on {{network}}', { network }),
    personas: t('unused.personas', 'Groups of people are not used on {{network}}', { network }),
    cities: t('unused.cities', 'Cities are not used on {{network}}', { network }),
    languages: t('unused.languages', 'Languages are not used on {{network}}', { network }),
    devices: t('unused.devices', 'Devices are not used on {{network}}', { network }),
  }
}
