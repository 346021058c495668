import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { Collections } from './Collections'
import { DistributeButton } from './DistributeButton'
import { Styles } from './Styles'

type Tab = 'styles' | 'collections'

/** The styles of business documents that everybody has, and how the catalogue of designs is ordered. */
export function PlatformTemplatesScreen() {
  const { t } = useTranslation('papers')
  const [params, setParams] = useSearchParams()
  const tab: Tab = params.get('tab') === 'collections' ? 'collections' : 'styles'
  return (
    <Page title={t('nav:platformTemplates', 'Templates')} actions={tab === 'styles' && <DistributeButton />}>
      <Tabs
        label={t('nav:platformTemplates', 'Templates')}
        value={tab}
        onChange={(next) => setParams(next === 'styles' ? {} : { tab: next }, { replace: true })}
        tabs={[
          { value: 'styles', label: t('console.styles', 'Document styles') },
          { value: 'collections', label: t('console.collections', 'Collections') },
        ]}
      />
      <div className="py-6">{tab === 'styles' ? <Styles /> : <Collections />}</div>
    </Page>
  )
}
