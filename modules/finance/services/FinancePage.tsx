import { Settings } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLocation, useNavigate } from 'react-router'
import { CompanyChoice } from '~/shared/companies/CompanyChoice'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { ScrollRegion } from '~/shared/ui/ScrollRegion'
import { Tabs } from '~/shared/ui/Tabs'

type Props = {
  title: string
  /** Pages beside this one, by their addresses. */
  tabs: { value: string; label: string }[]
  actions?: ReactNode
  /** Off where people come who do not keep the books. */
  hasSettings?: boolean
  /** Off for lists, which scroll by themselves. */
  scrolls?: boolean
  children: ReactNode
}

/** A page of the books: which company it is about, the way to its settings, and the pages beside it. */
export function FinancePage({ title, tabs, actions, hasSettings = true, scrolls = true, children }: Props) {
  const { t } = useTranslation('finance')
  const navigate = useNavigate()
  const { pathname } = useLocation()
  return (
    <Page
      title={title}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          <CompanyChoice />
          {hasSettings && (
            <IconButton
              icon={Settings}
              label={t('settings', 'Finance settings')}
              onClick={() => void navigate('/finance/settings')}
            />
          )}
          {actions}
        </>
      }
    >
      <Tabs isPageWide hasMore label={title} tabs={tabs} value={pathname} onChange={(href) => void navigate(href)} />
      {scrolls ? <ScrollRegion>{children}</ScrollRegion> : children}
    </Page>
  )
}
