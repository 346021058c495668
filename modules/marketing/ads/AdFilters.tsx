import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { adPlatforms } from '~/packages/core/marketing/adPlatforms'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { ListControl } from '~/shared/records/useRecordList'
import { DropdownSelect } from '~/shared/ui/DropdownSelect'
import { adPlatformNames, type AdPeriod } from './ads'
import { adAccountsQuery } from './adsData'
import { rememberAdAccount, rememberedAdAccount } from './useSelectedAdAccount'
import { useAdPeriods } from './useAdPeriods'

type Props = { control: ListControl; period: AdPeriod; onPeriod: (period: AdPeriod) => void }

/** Network, account and period. Each network remembers which of its accounts was chosen. */
export function AdFilters({ control, period, onPeriod }: Props) {
  const { t } = useTranslation('ads')
  const { data: accounts = [] } = useQuery(adAccountsQuery(useWorkspaceId()))
  const periods = useAdPeriods()
  const {
    status = [],
    labels = [],
    platform: [platform = ''] = [],
    account_id: [accountId = ''] = [],
  } = control.state.filters
  const others: Record<string, string[]> = {
    ...(status.length > 0 && { status }),
    ...(labels.length > 0 && { labels }),
  }
  const own = accounts.filter((one) => !platform || one.platform === platform)
  const filter = (network: string, account: string | undefined) =>
    control.change({
      filters: { ...others, ...(network && { platform: [network] }), ...(account && { account_id: [account] }) },
    })
  const choosePlatform = (network: string) => {
    const kept = rememberedAdAccount(network)
    filter(network, accounts.find((one) => one.platform === network && one.account_id === kept)?.id)
  }
  const chooseAccount = (id: string) => {
    const account = accounts.find((one) => one.id === id)
    if (platform || account) rememberAdAccount(account?.platform ?? platform, account?.account_id)
    filter(platform, id)
  }
  return (
    <>
      <DropdownSelect
        label={t('i18n.platform', 'Platform')}
        value={platform}
        onChange={choosePlatform}
        options={[
          { value: '', label: t('allNetworks', 'All networks') },
          ...adPlatforms.map((value) => ({ value: value as string, label: adPlatformNames[value] })),
        ]}
      />
      <DropdownSelect
        label={t('i18n.account', 'Account')}
        value={accountId}
        onChange={chooseAccount}
        options={[
          { value: '', label: t('allAccounts', 'All accounts') },
          ...own.map((one) => ({
            value: one.id,
            label: platform
              ? (one.account_name ?? one.account_id)
              : `${one.account_name ?? one.account_id} · ${adPlatformNames[one.platform as keyof typeof adPlatformNames]}`,
          })),
        ]}
      />
      <DropdownSelect label={t('period', 'Period')} value={period} onChange={onPeriod} options={periods} />
    </>
  )
}
