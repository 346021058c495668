import { useSearchParams } from 'react-router'
import { ColorsSection } from './library/ColorsSection'
import { FilesSection } from './library/FilesSection'
import { FieldsSection } from './fields/FieldsSection'
import { FontsSection } from './fonts/FontsSection'
import { TextsSection } from './library/TextsSection'
import { KitOverview } from './kit/KitOverview'
import { sectionOf, sections } from './sections'

/** The brand in one place: its kits as sheets, and the library with everything else. */
export function BrandHubScreen() {
  const [params] = useSearchParams()
  const section = sectionOf(params.get('section') ?? params.get('class'))
  if (section === 'overview') return <KitOverview />
  if (section === 'colors') return <ColorsSection />
  if (section === 'fonts') return <FontsSection />
  if (section === 'texts') return <TextsSection />
  if (section === 'fields') return <FieldsSection />
  const [assetClass = ''] = sections.find(({ id }) => id === section)?.classes ?? []
  return <FilesSection key={section} section={section} assetClass={assetClass} />
}
