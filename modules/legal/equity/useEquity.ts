import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { LegalEntity } from '~/shared/companies/companies'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { classTotalsQuery, lastRoundQuery, valuationsQuery } from './equityData'
import { companyShares, currentValuationOf, isBeforeRound, sharePriceOf } from './shares'
import { wholeShares } from './vesting'

/** Whoever sees the finances reads the register. */
export const useEquityRights = () => ({ canEdit: useModuleAccess().canAccess('finance', 'manage') })

/** Every list that a change of the register may touch. */
export const equityLists = [
  'equity-management',
  'equity-stakeholders',
  'equity-share-classes',
  'equity-plans',
  'equity-grants',
  'vesting-events',
  'cap-table',
  'equity-transactions',
  'equity-valuations',
  'equity-financing',
  'equity-compliance',
  'share-certificates',
  'my-equity-grants',
  'my-certificates',
  'my-holdings',
]
/** What tells of it elsewhere. */
const histories = ['crm-activities', 'unified-audit-log']

export function useEquityRefresh() {
  const queryClient = useQueryClient()
  return () =>
    Promise.all([...equityLists, ...histories].map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
}

/** The company whose register is open, and its share classes. */
export function useRegister() {
  const { selectedEntity, selectedEntityId, entities, isLoading } = useSelectedEntity()
  const entityId = selectedEntityId ?? ''
  const classes = useQuery(classTotalsQuery(entityId))
  return {
    entityId,
    company: selectedEntity,
    currency: selectedEntity?.currency || 'EUR',
    hasNoCompany: !isLoading && entities.length === 0,
    classes,
    totals: classes.data && companyShares(classes.data),
  }
}

/** What a share of the chosen company is worth, and by what. */
export const useSharePrice = () => useSharePriceOf(useRegister().company)

export function useSharePriceOf(company: LegalEntity | null | undefined) {
  const classes = useQuery(classTotalsQuery(company?.id ?? ''))
  const valuations = useQuery(valuationsQuery(company?.id ?? ''))
  const currentValuation = currentValuationOf(valuations.data ?? [])
  const lastRound = useQuery(lastRoundQuery(company?.id ?? '')).data
  return {
    ...sharePriceOf(currentValuation, classes.data ?? [], company ?? null),
    issued: classes.data && companyShares(classes.data).issued,
    currentValuation,
    /** There was one, and its time is over, or new shares were sold since. */
    isOutdated: Boolean(valuations.data?.length) && (!currentValuation || isBeforeRound(currentValuation, lastRound)),
    isLoading: classes.data === undefined || valuations.data === undefined,
  }
}

/** Numbers of shares, their part of the whole, and what one costs. */
export function useShareFormat() {
  const { formatNumber, formatCurrency, locale } = useLocaleFormat()
  return {
    locale,
    count: (shares: number) => formatNumber(shares, { maximumFractionDigits: 6 }),
    whole: (shares: number) => formatNumber(wholeShares(shares)),
    percent: (percent: number, decimals = 2) =>
      formatNumber(percent / 100, {
        style: 'percent',
        minimumFractionDigits: decimals,
        maximumFractionDigits: decimals,
      }),
    /** With as many digits as it was typed with. */
    rate: (percent: number) => formatNumber(percent / 100, { style: 'percent', maximumFractionDigits: 2 }),
    money: (amount: number, currency: string) => formatCurrency(amount, currency),
    price: (amount: number, currency: string, least = 2) =>
      formatCurrency(amount, currency, { minimumFractionDigits: least, maximumFractionDigits: Math.max(least, 4) }),
  }
}
