import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLocation, useNavigate } from 'react-router'
import { CompanyChoice } from '~/shared/companies/CompanyChoice'
import { Page } from '~/shared/ui/Page'
import { ScrollRegion } from '~/shared/ui/ScrollRegion'
import { Tabs } from '~/shared/ui/Tabs'

type Props = { actions?: ReactNode; scrolls?: boolean; children: ReactNode }

/** What lies in stock, what is made, and what has to be ordered: one page with a tab for each. */
export function StockPage({ actions, scrolls = false, children }: Props) {
  const { t } = useTranslation('erp')
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const title = t('nav:inventory', 'Inventory')
  return (
    <Page title={title} ground="sheet" scrolls={false} actions={actions}>
      <Tabs
        isPageWide
        hasMore
        label={title}
        value={pathname}
        onChange={(href) => void navigate(href)}
        tabs={[
          { value: '/erp', label: t('tabs.overview', 'Overview') },
          { value: '/erp/inventory', label: t('tabs.items', 'Items') },
          { value: '/erp/planning', label: t('tabs.planning', 'Planning') },
          { value: '/erp/production', label: t('tabs.workOrders', 'Work orders') },
          { value: '/erp/production/recipes', label: t('tabs.recipes', 'Bills of materials') },
        ]}
      />
      {scrolls ? <ScrollRegion>{children}</ScrollRegion> : children}
    </Page>
  )
}

/** Orders belong to one of our companies. */
export function OrderPage({ title, actions, children }: { title: string; actions?: ReactNode; children: ReactNode }) {
  return (
    <Page
      title={title}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          <CompanyChoice />
          {actions}
        </>
      }
    >
      {children}
    </Page>
  )
}
