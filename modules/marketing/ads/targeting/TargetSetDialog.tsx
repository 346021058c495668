/*
 * Edits a stored target set, or makes a new one where no `set` is given. The row becomes form
 * values through `valuesOf`, the form is checked on a click, and one upsert writes it all back and
 * closes the dialog. Interests are kept apart for each network, so every chosen network gets its
 * own field, which asks the first ad account found for that network.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { countryOptions } from '~/packages/core/countries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { adPlatforms, type AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { TextField } from '~/shared/ui/TextField'
import { adPlatformNames } from '~/modules/marketing/ads/ads'
import { adAccountsQuery } from '~/modules/marketing/ads/adsData'
import { GenderField } from './GenderField'
import { InterestsField } from './InterestsField'
import { interestsAt, placesOf, platformsOf } from './targetSets'
import type { TargetSet } from './targetingData'

/**
 * A new set starts with all networks chosen, no countries and everybody. `interests` gets an entry
 * for each network, chosen or not, so that a network ticked later finds a list there and not
 * `undefined`.
 */
const valuesOf = (set?: TargetSet) => ({
  name: set?.name ?? '',
  platforms: set ? platformsOf(set) : [...adPlatforms],
  places: set ? placesOf(set) : [],
  genders: set?.genders ?? ['all'],
  interests: Object.fromEntries(adPlatforms.map((one) => [one, set ? interestsAt(set, one) : []])) as Record<
    AdPlatform,
    string[]
  >,
})

/** Keeps for whom ads are under a name. */
export function TargetSetDialog({ set, onClose }: { set?: TargetSet; onClose: () => void }) {
  const { t, i18n } = useTranslation('ads')
  const workspace_id = useWorkspaceId()
  const queryClient = useQueryClient()
  const { data: accounts = [] } = useQuery(adAccountsQuery(workspace_id))
  // Made once for as long as the dialog is open. A second try after a failed save therefore writes
  // to the same row and cannot leave two sets behind.
  const [newId] = useState(() => crypto.randomUUID())
  // A name made of blanks counts as missing, since it is trimmed here just as it is on saving.
  const { values, field, check, change } = useForm(
    () => valuesOf(set),
    ({ name, platforms }) => ({
      name: !name.trim() && t('targetSets.nameNeeded', 'Give it a name'),
      platforms: platforms.length === 0 && t('targetSets.networkNeeded', 'Choose a network'),
    }),
  )
  const save = useMutation({
    mutationFn: async () => {
      const { name, platforms, places, genders, interests } = values
      // Interests of a network that is not chosen are written as an empty list. With only `google`
      // ticked, words typed for `meta` are stored as { interests: [] }. Until the save they stay
      // in the form, so unticking a network and ticking it again loses nothing.
      const at = (platform: AdPlatform) => ({ interests: platforms.includes(platform) ? interests[platform] : [] })
      await backendClient
        .from('hub_ad_target_sets')
        .upsert({
          id: set?.id ?? newId,
          workspace_id,
          name: name.trim(),
          platform_applicability: Object.fromEntries(platforms.map((one) => [one, true])),
          geo: { included: places },
          genders,
          google_targeting: at('google'),
          meta_targeting: at('meta'),
          linkedin_targeting: at('linkedin'),
          tiktok_targeting: at('tiktok'),
        })
        .throwOnError()
    },
    onSuccess: onClose,
    // Runs after a failure as well. The key is the first part of the one in `targetSetsQuery`, so
    // it reaches the list and the picker alike.
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['ad-target-sets'] }),
    meta: { failureTitle: t('targetSets.notSaved', 'The target set could not be saved') },
  })
  return (
    <Dialog
      title={set ? t('targetSets.edit', 'Edit target set') : t('targetSets.new', 'New target set')}
      onClose={onClose}
      action={{
        label: set ? t('save', 'Save changes') : t('targetSets.create', 'Create target set'),
        onClick: () => check() && save.mutate(),
        loading: save.isPending,
      }}
    >
      <div className="grid gap-4">
        <TextField {...field('name')} label={t('labels.name', 'Name')} />
        <MultiSelect
          {...field('platforms')}
          label={t('targetSets.for', 'For')}
          options={adPlatforms.map((value) => ({ value, label: adPlatformNames[value] }))}
        />
        <MultiSelect {...field('places')} label={t('countries', 'Countries')} options={countryOptions(i18n.language)} />
        <GenderField {...field('genders')} />
        {values.platforms.map((platform) => (
          <InterestsField
            key={platform}
            label={t('targetSets.interestsAt', 'Interests at {{network}}', { network: adPlatformNames[platform] })}
            platform={platform}
            account={accounts.find((one) => one.platform === platform)?.account_id}
            value={values.interests[platform]}
            onChange={(words) => change({ interests: { ...values.interests, [platform]: words } })}
          />
        ))}
      </div>
    </Dialog>
  )
}
