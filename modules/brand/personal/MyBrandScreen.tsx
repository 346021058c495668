import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePersonalBrandSummary } from '~/shared/brand/usePersonalBrandSummary'
import { Page } from '~/shared/ui/Page'
import { Progress } from '~/shared/ui/Progress'
import { Tabs } from '~/shared/ui/Tabs'
import { isPersonalClass, type PersonalClass, personalClasses } from './personalClasses'
import { PersonalColors } from './PersonalColors'
import { PersonalFiles } from './PersonalFiles'
import { PersonalFonts } from './PersonalFonts'
import { PersonalKits } from './PersonalKits'

type Section = 'colors' | 'fonts' | 'kits' | PersonalClass

/** What an address names: a section of its own, or a class of files. */
function sectionIn(params: URLSearchParams): Section {
  const [section, named] = [params.get('section'), params.get('class')]
  if (section === 'colors' || section === 'fonts') return section
  if (named === 'kits') return 'kits'
  if (isPersonalClass(named)) return named
  return section === 'assets' ? 'image' : 'logo'
}

/** How much of one's own brand is there by now. */
function Completion() {
  const { t } = useTranslation('brand')
  const { completionPct, isLoading } = usePersonalBrandSummary()
  if (isLoading) return null
  const label = t('personal.complete', '{{percent}}% complete', { percent: completionPct })
  return (
    <span className="flex items-center gap-2 text-xs text-muted-foreground">
      <span className="w-20 max-sm:hidden">
        <Progress label={label} value={completionPct / 100} />
      </span>
      <span className="tnum whitespace-nowrap">{label}</span>
    </span>
  )
}

/** What a person keeps for their own designs, apart from the brand of the workspace. */
export function MyBrandScreen() {
  const { t } = useTranslation('brand')
  const [params, setParams] = useSearchParams()
  const shown = sectionIn(params)
  const open = (value: Section) =>
    setParams(value === 'colors' || value === 'fonts' ? { section: value } : { section: 'assets', class: value }, {
      replace: true,
    })
  return (
    <Page title={t('nav:myBrand', 'My Brand')} beside={<Completion />}>
      <div className="mb-6">
        <Tabs
          label={t('nav:myBrand', 'My Brand')}
          value={shown}
          onChange={open}
          tabs={[
            { value: 'colors' as const, label: t('sections.colors', 'Colors') },
            { value: 'fonts' as const, label: t('sections.fonts', 'Fonts') },
            ...personalClasses.map(({ value, label }) => ({ value, label: t(label.key, label.english) })),
            { value: 'kits' as const, label: t('personal.kits', 'Kits') },
          ]}
        />
      </div>
      {shown === 'colors' ? (
        <PersonalColors />
      ) : shown === 'fonts' ? (
        <PersonalFonts />
      ) : shown === 'kits' ? (
        <PersonalKits />
      ) : (
        <PersonalFiles key={shown} assetClass={shown} folderId={params.get('folder')} />
      )}
    </Page>
  )
}
