/*
 * Lets saved audiences be picked per network and keeps the picks of all networks in one flat list
 * in the draft's targeting. The outer component splits that list by network and puts it together
 * again on a change; the inner one loads what a network offers and shows it as a multiple choice.
 * Loading needs an account, and a failure at one network leaves the fields of the others usable.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { adPlatformNames } from '~/modules/marketing/ads/ads'
import type { StepProps } from './stepProps'

/** People whom the company has gathered at its networks, such as its customers. */
export function SavedAudiences({ draft, platforms, networks }: StepProps) {
  const { t } = useTranslation('adPrograms')
  const { spec, change } = draft
  const { targeting } = spec
  // The list may be absent from the targeting, which counts as nothing chosen.
  const lists = targeting.audienceLists ?? []
  // Replaces the picks of one network and leaves the others alone. From A:1, B:7, choosing 2 and 3
  // at A gives B:7, A:2, A:3. An empty choice just removes that network's entries.
  const choose = (platform: AdPlatform, ids: string[]) =>
    change({
      targeting: {
        ...targeting,
        audienceLists: [
          ...lists.filter((one) => one.platform !== platform),
          ...ids.map((listId) => ({ platform, listId })),
        ],
      },
    })
  if (networks.length === 0) return null
  return (
    <div>
      <h3 className="heading text-lg">{t('lists.title', 'Saved audiences')}</h3>
      <div className="mt-3 grid gap-4 sm:grid-cols-2">
        {networks.map((platform) => (
          <ListsAt
            key={platform}
            platform={platform}
            account={platforms.find((one) => one.platform === platform)?.account_id ?? ''}
            chosen={lists.filter((one) => one.platform === platform).map(({ listId }) => listId)}
            onChoose={(ids) => choose(platform, ids)}
          />
        ))}
      </div>
    </div>
  )
}

type Props = { platform: AdPlatform; account: string; chosen: string[]; onChoose: (ids: string[]) => void }

function ListsAt({ platform, account, chosen, onChoose }: Props) {
  const { t } = useTranslation('adPrograms')
  const workspace_id = useWorkspaceId()
  // The empty default covers loading, failure and a missing account alike, so isSuccess is what
  // tells an empty answer from no answer. The account is part of the key, so switching it does not
  // show the lists of the previous one.
  const {
    data = [],
    isError,
    isSuccess,
  } = useQuery({
    queryKey: ['ad-audiences', workspace_id, platform, account],
    // Does not run while the account is empty. An answer counts as fresh for ten minutes, and
    // without retries the failure text appears after the first failed call.
    queryFn: () =>
      callFunction(`${platform}-ads-api`, { action: 'list_audiences', workspace_id, account_id: account }, 'audiences'),
    enabled: account !== '',
    staleTime: 10 * 60_000,
    retry: false,
  })
  // What was chosen stays in view, also while the network does not answer.
  const others = chosen.filter((id) => !data.some((one) => one.id === id)).map((id) => ({ id, name: id }))
  return (
    <MultiSelect
      label={adPlatformNames[platform]}
      placeholder={isSuccess && data.length === 0 ? t('lists.none', 'None saved there') : t('lists.any', 'Everybody')}
      help={
        isError
          ? t('lists.failed', 'They could not be loaded from {{network}}', { network: adPlatformNames[platform] })
          : undefined
      }
      value={chosen}
      onChange={onChoose}
      options={[...data, ...others].map(({ id, name }) => ({ value: id, label: name }))}
    />
  )
}
