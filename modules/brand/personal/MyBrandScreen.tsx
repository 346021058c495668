import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { isPersonalClass, personalClasses } from './personalClasses'
import { PersonalFiles } from './PersonalFiles'
import { PersonalKits } from './PersonalKits'

/** What a person keeps for their own designs, apart from the brand of the workspace. */
export function MyBrandScreen() {
  const { t } = useTranslation('brand')
  const [params, setParams] = useSearchParams()
  const named = params.get('class')
  const shown = named === 'kits' ? 'kits' : isPersonalClass(named) ? named : 'logo'
  return (
    <Page title={t('nav:myBrand', 'My Brand')}>
      <div className="mb-6">
        <Tabs
          label={t('nav:myBrand', 'My Brand')}
          value={shown}
          onChange={(value) => setParams({ section: 'assets', class: value }, { replace: true })}
          tabs={[
            ...personalClasses.map(({ value, label }) => ({ value, label: t(label.key, label.english) })),
            { value: 'kits' as const, label: t('personal.kits', 'Kits') },
          ]}
        />
      </div>
      {shown === 'kits' ? (
        <PersonalKits />
      ) : (
        <PersonalFiles key={shown} assetClass={shown} folderId={params.get('folder')} />
      )}
    </Page>
  )
}
