import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { Collections } from './Collections'
import { DistributeButton } from './DistributeButton'
import { SheetTemplates } from './SheetTemplates'
import { Styles } from './Styles'

const tabs = ['styles', 'collections', 'sheets'] as const

/** What everybody has: styles of business documents, the order of the catalogue of designs, and templates for workbooks. */
export function PlatformTemplatesScreen() {
  const { t } = useTranslation('papers')
  const [params, setParams] = useSearchParams()
  const tab = tabs.find((one) => one === params.get('tab')) ?? 'styles'
  return (
    <Page title={t('nav:platformTemplates', 'Templates')} actions={tab === 'styles' && <DistributeButton />}>
      <Tabs
        label={t('nav:platformTemplates', 'Templates')}
        value={tab}
        onChange={(next) => setParams(next === 'styles' ? {} : { tab: next }, { replace: true })}
        tabs={[
          { value: 'styles', label: t('console.styles', 'Document styles') },
          { value: 'collections', label: t('console.collections', 'Collections') },
          { value: 'sheets', label: t('console.sheets', 'Sheets') },
        ]}
      />
      <div className="py-6">
        {tab === 'styles' ? <Styles /> : tab === 'sheets' ? <SheetTemplates /> : <Collections />}
      </div>
    </Page>
  )
}
