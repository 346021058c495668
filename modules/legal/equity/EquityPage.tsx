import { useQuery } from '@tanstack/react-query'
import { FileText, FolderInput, ShieldCheck } from 'lucide-react'
import type { ReactNode } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { CompanyChoice } from '~/shared/companies/CompanyChoice'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import {
  classList,
  complianceHref,
  equityHref,
  grantList,
  holderList,
  importHref,
  isAmerican,
  isPool,
  ledgerList,
  papersHref,
} from './equity'
import { countsQuery } from './equityData'
import { NoCompany } from './NoCompany'
import { useEquityRights, useRegister, useShareFormat } from './useEquity'
import { usePriceNote } from './usePriceNote'

const financingHref = `${equityHref}/financing`

type Props = {
  actions?: ReactNode
  /** Off for lists, which scroll by themselves. */
  scrolls?: boolean
  children: ReactNode
}

/** A part of the register of the chosen company, with its figures and the way to the other parts. */
export function EquityPage({ actions, scrolls = true, children }: Props) {
  const { t } = useTranslation('equity')
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const { entityId, company, totals, currency, classes, hasNoCompany } = useRegister()
  const counts = useQuery(countsQuery(entityId)).data?.[0]
  const { price, note } = usePriceNote()
  const { canEdit } = useEquityRights()
  const { count, price: writePrice } = useShareFormat()
  const title = t('nav:equity', 'Equity')
  const tabs = [
    { value: equityHref, label: t('tab.overview', 'Overview') },
    { value: grantList.href, label: t('tab.grants', 'Grants'), count: counts?.grants },
    { value: holderList.href, label: t('tab.holders', 'Holders'), count: counts?.holders },
    {
      value: classList.href,
      label: t('tab.classes', 'Classes'),
      count: classes.data?.filter((one) => !isPool(one)).length,
    },
    { value: ledgerList.href, label: t('tab.ledger', 'Ledger'), count: counts?.transactions },
    { value: financingHref, label: t('tab.financing', 'Financing'), count: counts?.financing },
  ]
  if (hasNoCompany) {
    return (
      <Page title={title} ground="sheet">
        <NoCompany />
      </Page>
    )
  }
  return (
    <Page
      title={title}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          <CompanyChoice />
          {canEdit && (
            <MoreMenu
              entries={[
                { label: t('paper.title', 'Equity documents'), icon: FileText, href: papersHref },
                { label: t('move.title', 'Bring the register over'), icon: FolderInput, href: importHref },
                company !== null &&
                  isAmerican(company) && {
                    label: t('compliance.title', 'Compliance'),
                    icon: ShieldCheck,
                    href: complianceHref,
                  },
              ]}
            />
          )}
          {actions}
        </>
      }
    >
      <FigureStrip
        figures={[
          { label: t('issued', 'Issued'), value: totals && count(totals.issued) },
          { label: t('diluted', 'Fully diluted'), value: totals && count(totals.diluted) },
          {
            label: t('price', 'Price of a share'),
            value: price === undefined ? undefined : price === 0 ? '—' : writePrice(price, currency),
            note,
          },
        ]}
      />
      <Tabs isPageWide label={title} tabs={tabs} value={pathname} onChange={(href) => void navigate(href)} />
      {scrolls ? <div className="scroll-region px-4 md:px-6">{children}</div> : children}
    </Page>
  )
}
