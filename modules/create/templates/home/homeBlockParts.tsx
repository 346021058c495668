import { type ComponentType, type ReactNode, Suspense } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Text, text } from '~/packages/core/text'
import { WhenSeen } from '~/shared/ui/WhenSeen'
import { CollectionCollages } from './CollectionCollages'
import type { HomeBlock } from './homeConfig'
import type { TemplateRow } from './homeData'
import { OverviewMetricsBlock } from './OverviewMetricsBlock'
import { TemplateRail } from './TemplateRail'
import { ErrorState } from '~/shared/ui/ErrorState'
import { sharedRow, shelvesInRows, type TemplatesHomeState, useTemplateRow } from './useTemplatesHome'

const CompanyBrandPreview = lazyPart(() =>
  import('./brand/CompanyBrandPreview').then((file) => file.CompanyBrandPreview),
)
const PersonalBrandSections = lazyPart(() =>
  import('./brand/PersonalBrandSections').then((file) => file.PersonalBrandSections),
)

type Opening = { opened: string; onOpen: (id: string) => void; isUntitled?: boolean }
type BlockProps = Opening & { home: TemplatesHomeState }
type RowProps = Opening & { title: string; href?: string; row: Omit<TemplateRow, 'groups'> }

function ReadRail({ row, ...rail }: RowProps) {
  const { data, error } = useTemplateRow(row)
  return !data && error ? null : <TemplateRail templates={data} {...rail} />
}

/** A row that is read once it comes into view. */
const LazyTemplateRail = (props: RowProps) => <WhenSeen className="min-h-66">{() => <ReadRail {...props} />}</WhenSeen>

function MostUsedBlock({ home, ...opening }: BlockProps) {
  const { t } = useTranslation('studio')
  return <TemplateRail title={t('templates.mostUsed', 'Most Used')} templates={home.used} {...opening} />
}

function NewestBlock({ home, ...opening }: BlockProps) {
  const { t } = useTranslation('studio')
  const row = { order: 'age' as const, source: home.asked }
  return <LazyTemplateRail title={t('templates.newest', 'Newest')} row={row} {...opening} />
}

/** What everybody finds, below the few templates that the workspace has. Its title leads to all of them. */
export function SharedTemplates(opening: Opening) {
  const { t } = useTranslation('studio')
  const title = t('templates.sharedRow', 'Shared templates')
  return <LazyTemplateRail title={title} href="/create/templates?of=shared" row={sharedRow} {...opening} />
}

function FeaturedCollections({ home }: BlockProps) {
  const { t } = useTranslation('studio')
  if (home.lacksShelves)
    return (
      <ErrorState
        size="panel"
        title={t('templates.collectionsFailed', 'The collections could not be loaded')}
        onRetry={home.readShelves}
      />
    )
  // Templates without a collection that all stand above already.
  if (home.isOneRow && home.shelves?.every(({ places }) => places.length === 0)) return null
  return <CollectionCollages shelves={home.shelves} featured={home.config.featured_collections.items} />
}

const CollectionRows = ({ home, ...opening }: BlockProps) =>
  shelvesInRows(home.shelves, home.config).map(({ slug, name, href }) => (
    <LazyTemplateRail key={href} title={name} href={href} row={{ order: 'use', collection: slug }} {...opening} />
  ))

const Overview = ({ home }: BlockProps) => <OverviewMetricsBlock config={home.config.overview} />

/** A brand in a row, read once it comes into view. */
function BrandRow({ title, isUntitled, children }: { title: string; isUntitled?: boolean; children: ReactNode }) {
  return (
    <section aria-label={title}>
      {!isUntitled && <h2 className="heading mb-3 text-lg">{title}</h2>}
      <WhenSeen className="min-h-24">{() => <Suspense>{children}</Suspense>}</WhenSeen>
    </section>
  )
}

function CompanyBrand({ isUntitled }: BlockProps) {
  const { t } = useTranslation('studio')
  return (
    <BrandRow title={t('templates.companyBrand', 'Company brand')} isUntitled={isUntitled}>
      <CompanyBrandPreview />
    </BrandRow>
  )
}

function PersonalBrand({ isUntitled }: BlockProps) {
  const { t } = useTranslation('studio')
  return (
    <BrandRow title={t('templates.personalBrand', 'My brand')} isUntitled={isUntitled}>
      <PersonalBrandSections />
    </BrandRow>
  )
}

/** What stands in the place of each block, and what it is called where people arrange them. */
export const homeBlockParts: Record<HomeBlock, { title: Text; Part: ComponentType<BlockProps> }> = {
  most_used: { title: text('studio:templates.mostUsed', 'Most Used'), Part: MostUsedBlock },
  featured_collections: { title: text('studio:templates.collections', 'Collections'), Part: FeaturedCollections },
  collection_carousels: { title: text('studio:templates.collectionRows', 'Collections in rows'), Part: CollectionRows },
  newest: { title: text('studio:templates.newest', 'Newest'), Part: NewestBlock },
  company_brand: { title: text('studio:templates.companyBrand', 'Company brand'), Part: CompanyBrand },
  personal_brand: { title: text('studio:templates.personalBrand', 'My brand'), Part: PersonalBrand },
  overview: { title: text('studio:i18n.overview', 'Overview'), Part: Overview },
}
