/*
 * Shows one font field for headings and one for text, and writes a choice straight into the open
 * builder. It keeps no state of its own: the present family is read from the builder on each
 * render.
 */
import { type FontRole, setSiteFont, siteFont } from '~/modules/websites/content/siteFonts'
import { ChoiceField, PanelSection } from '~/shared/builder/inspector/fields'
import { usePageEditor } from '~/shared/builder/pageEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { offeredFonts, useBrandFonts } from '~/shared/fonts/brandFonts'

/** The typefaces of the whole site. */
export function SiteFonts() {
  const { t } = useTranslation('website')
  const { pages, workspaceId } = usePageEditor()
  const builder = useObservable(pages.builder)
  // The value is not used, but the subscription is needed: it renders the panel again after a
  // change, so that `siteFont` is read anew.
  useObservable(pages.changes)
  const { data: brand } = useBrandFonts(workspaceId)
  // Stands below the hooks, since React needs them called in the same order whether or not there
  // is a builder yet.
  if (!builder) return null
  const groups = {
    brand: t('editor:fonts.brand', 'Brand'),
    used: t('fonts.used', 'On this site'),
    all: t('editor:fonts.all', 'All fonts'),
  }
  const field = (role: FontRole, label: string) => {
    // While the brand fonts load, this family alone is handed to `offeredFonts`; a role without a
    // font hands over an empty list.
    const family = siteFont(builder, role)
    return (
      <ChoiceField
        label={label}
        placeholder={t('globalStyles.default', 'Default')}
        value={family}
        options={offeredFonts(brand?.families ?? [], family ? [family] : []).map(({ family: name, group }) => ({
          value: name,
          label: name,
          group: groups[group],
        }))}
        onChange={(name) => setSiteFont(builder, role, name)}
      />
    )
  }
  return (
    <PanelSection title={t('fonts.title', 'Fonts of the site')}>
      {field('headings', t('fonts.headings', 'Headings'))}
      {field('text', t('fonts.text', 'Text'))}
    </PanelSection>
  )
}
