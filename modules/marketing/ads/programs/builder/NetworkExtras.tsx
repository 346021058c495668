/*
 * Shows the settings that belong to a single network beneath its row: campaign kinds and a film
 * for Google, a special category for Meta, a pixel and creator posts for TikTok. NetworkExtras
 * picks the part by platform. Each part reads from the spec and writes back through the draft's
 * change, so no copy of a value is kept here. Overrides are nested by network, which is why
 * writers spread the outer object first and then put their own network's entry over it. The
 * amounts on the Google buttons come from the split in part, not from the spec.
 */
import { Check, ChevronRight } from 'lucide-react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { googleCampaignTypes, googleTypes } from '~/packages/core/marketing/programs/googleCampaignTypes'
import type { NetworkBudget } from '~/packages/core/marketing/programs/splitProgramBudget'
import { classes } from '~/shared/ui/classes'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { TextField } from '~/shared/ui/TextField'
import { formatAdMoney } from '~/modules/marketing/ads/ads'
import { googleTypeNames, programAddress, specialCategories } from '~/modules/marketing/ads/programs/programs'
import { FieldPlace } from './FieldPlace'
import { coinsIn } from './shareLook'
import type { StepProps } from './stepProps'

/**
 * The part is this network's piece of the budget split, worked out by the caller. Google's kinds
 * look up their daily amounts in it.
 */
type Props = Pick<StepProps, 'program' | 'draft'> & { platform: AdPlatform; part: NetworkBudget }

/** What only this network has. */
export function NetworkExtras({ platform, ...props }: Props) {
  if (platform === 'google') return <GoogleExtras {...props} />
  if (platform === 'meta') return <MetaExtras {...props} />
  // A network without settings of its own, such as LinkedIn, renders nothing.
  return platform === 'tiktok' ? <TikTokExtras {...props} /> : null
}

type Extras = Omit<Props, 'platform'>

/** Kinds of campaign, each with its part of the day. */
function GoogleExtras({ program, draft, part }: Extras) {
  const { t } = useTranslation('adPrograms')
  const { spec, change } = draft
  const { platformOverrides = {}, targeting } = spec
  // The preview counts Google's campaigns with this same function, so the pressed buttons and the
  // number of campaigns there agree.
  const chosen = googleCampaignTypes(spec)
  // Used just for the words of the link to the audience step. Its hash, targeting.keywordGroups,
  // is the name that KeywordGroups gives to its FieldPlace.
  const groups = targeting.keywordGroups?.length ?? 0
  // Spreads on two levels: the outer one keeps the other networks' overrides, the inner one keeps
  // Google's other fields. Typing the film's address therefore leaves campaignTypes alone, and the
  // other way round.
  const set = (changes: object) =>
    change({ platformOverrides: { ...platformOverrides, google: { ...platformOverrides.google, ...changes } } })
  const toggle = (type: string) => {
    // With search alone chosen, pressing it gives an empty list and nothing is written. With
    // youtube chosen, pressing search gives youtube, search. The filter over googleTypes then
    // stores both in the order of googleTypes, whichever was pressed first. That order matters, as
    // the preview looks at the first kind to decide whether to show a picture.
    const next = chosen.includes(type) ? chosen.filter((one) => one !== type) : [...chosen, type]
    // One kind is left, whatever is pressed.
    if (next.length > 0) set({ campaignTypes: googleTypes.filter((one) => next.includes(one)) })
  }
  return (
    <div className="mt-3 sm:ms-18">
      <div className="flex flex-wrap items-center gap-1.5">
        {googleTypes.map((type) => {
          const isOn = chosen.includes(type)
          // Undefined when the split holds no campaign of this kind. The button then shows its
          // name without an amount, while a daily amount of 0 is still shown.
          const daily = part.campaigns.find((one) => one.type === type)?.daily
          // The lookup may find nothing, so the words are checked before they are translated.
          const words = googleTypeNames[type]
          return (
            <button
              key={type}
              type="button"
              aria-pressed={isOn}
              onClick={() => toggle(type)}
              className={classes(
                'touch-target relative inline-flex h-7 items-center gap-1.5 rounded-md px-2.5 text-sm',
                isOn
                  ? 'bg-primary-soft font-medium text-primary-text'
                  : 'bg-muted text-muted-foreground hover:bg-hover',
              )}
            >
              {isOn && <Check size={14} aria-hidden />}
              {words && t(words.key, words.english)}
              {isOn && daily !== undefined && (
                <span className="tnum font-normal">
                  {formatAdMoney(daily, { currency: spec.budget.currency, decimals: coinsIn(daily) })}
                </span>
              )}
            </button>
          )
        })}
        {chosen.includes('search') && (
          <Link
            to={`${programAddress(program.id, 'audience')}#targeting.keywordGroups`}
            className="ms-auto inline-flex h-7 items-center gap-1.5 rounded-md px-2.5 text-sm font-medium text-muted-foreground hover:bg-hover hover:text-foreground"
          >
            {t('google.groups', {
              defaultValue_one: '1 keyword group',
              defaultValue_other: '{{count}} keyword groups',
              count: groups,
            })}
            <ChevronRight size={14} aria-hidden className="rtl:-scale-x-100" />
          </Link>
        )}
      </div>
      {chosen.includes('youtube') && (
        <div className="mt-3 max-w-96">
          <FieldPlace name="platformOverrides.google.youtubeUrl">
            <TextField
              label={t('google.film', 'Video on YouTube')}
              inputMode="url"
              placeholder="https://www.youtube.com/watch?v="
              value={platformOverrides.google?.youtubeUrl ?? ''}
              onChange={(youtubeUrl) => set({ youtubeUrl })}
            />
          </FieldPlace>
        </div>
      )}
    </div>
  )
}

function MetaExtras({ draft }: Extras) {
  const { t } = useTranslation('adPrograms')
  const { spec, change } = draft
  const { platformOverrides = {} } = spec
  // The spec holds a list but the select shows one value, the first. A missing or empty list reads
  // as 'none'. That word exists for the select alone: choosing it stores an empty list, and
  // choosing a category stores a list with that one entry.
  const [category = 'none'] = platformOverrides.meta?.specialAdCategories ?? []
  return (
    <div className="mt-3 max-w-72 sm:ms-18">
      <Select
        size="sm"
        label={t('special.label', 'Special category')}
        value={category}
        onChange={(value) =>
          change({
            platformOverrides: {
              ...platformOverrides,
              meta: { specialAdCategories: value === 'none' ? [] : [value] },
            },
          })
        }
        options={[
          { value: 'none', label: t('special.none', 'None') },
          ...Object.entries(specialCategories).map(([value, words]) => ({ value, label: t(words.key, words.english) })),
        ]}
      />
    </div>
  )
}

/** What counts on the page, and who speaks in the ad. */
function TikTokExtras({ draft }: Extras) {
  const { t } = useTranslation('adPrograms')
  const { spec, change } = draft
  const { platformOverrides = {}, conversion = {} } = spec
  // Both defaults cover a program in which nothing was set for TikTok yet, so the switch starts
  // off and the code starts empty.
  const { sparkAdsEnabled = false, creatorCode = '' } = platformOverrides.tiktok ?? {}
  // Keeps TikTok's other fields. Switching the creator's post off hides the code field but leaves
  // the code in the spec, so it is there again when the switch goes back on.
  const set = (changes: object) =>
    change({ platformOverrides: { ...platformOverrides, tiktok: { ...platformOverrides.tiktok, ...changes } } })
  // The pixel is kept under conversion and not under the overrides. Clearing the field stores an
  // empty object for TikTok, so that no blank pixelId stays behind, and the mappings of other
  // networks are copied along. The creator's code is trimmed on each change, as a pasted code may
  // bring spaces with it.
  return (
    <div className="mt-3 grid items-end gap-3 sm:ms-18 sm:grid-cols-2">
      <FieldPlace name="conversion.platformMapping.tiktok">
        <TextField
          label={t('tiktok.pixel', 'TikTok pixel')}
          placeholder={t('tiktok.pixelHint', 'The ID of your pixel')}
          value={conversion.platformMapping?.tiktok?.pixelId ?? ''}
          onChange={(pixelId) =>
            change({
              conversion: { platformMapping: { ...conversion.platformMapping, tiktok: pixelId ? { pixelId } : {} } },
            })
          }
        />
      </FieldPlace>
      <div className="flex h-8 items-center">
        <Switch
          label={t('tiktok.spark', 'Show the post of a creator')}
          value={sparkAdsEnabled}
          onChange={(isOn) => set({ sparkAdsEnabled: isOn })}
        />
      </div>
      {sparkAdsEnabled && (
        <TextField
          label={t('tiktok.code', 'Code of the creator')}
          help={t('tiktok.codeHelp', 'They find it in TikTok, in the ad settings of the post')}
          value={creatorCode}
          onChange={(code) => set({ creatorCode: code.trim() })}
        />
      )}
    </div>
  )
}
