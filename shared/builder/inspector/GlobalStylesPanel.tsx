import { fontStack } from '~/packages/core/documents/webFonts'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePageEditor } from '~/shared/builder/pageEditor'
import { useObservable } from '~/shared/editor/observable'
import { offeredFonts, useBrandFonts } from '~/shared/fonts/brandFonts'
import { PanelSection } from './fields'
import {
  GlobalStyleColorRow,
  GlobalStyleDecorationRow,
  GlobalStyleSelectRow,
  GlobalStyleSizeRow,
} from './GlobalStyleRows'
import {
  followGlobalStyles,
  type GlobalStyle,
  globalValue,
  mailLooks,
  seenValue,
  setGlobalValue,
  siteLooks,
} from './globalStyles'

/** The look of a whole site or mail. It shows while no part is chosen. */
export function GlobalStylesPanel() {
  const { t } = useTranslation('website')
  const { kind, pages, workspaceId } = usePageEditor()
  const builder = useObservable(pages.builder)
  useObservable(pages.changes)
  const { data: brand } = useBrandFonts(workspaceId)
  if (!builder) return null
  const isMail = kind !== 'website'
  const looks = isMail ? mailLooks : siteLooks
  const set = (style: GlobalStyle, value: string) => {
    setGlobalValue(builder, style, value)
    if (isMail) followGlobalStyles(builder, brand?.families ?? [])
  }
  const row = (label: string, style: GlobalStyle) => ({
    label,
    value: globalValue(builder, style),
    seen: seenValue(builder, style),
    onChange: (value: string) => set(style, value),
    onClear: () => set(style, ''),
  })
  const groups = {
    brand: t('editor:fonts.brand', 'Brand'),
    used: t('fonts.used', 'On this site'),
    all: t('editor:fonts.all', 'All fonts'),
  }
  const font = (style: GlobalStyle, usual: string | undefined) => {
    const stack = fontStack([usual ?? (style === looks.headingFont ? 'Funnel Display' : 'Golos Text')])
    const { value: family, ...others } = row(t('globalStyles.font', 'Font'), { ...style, usual: stack })
    return {
      ...others,
      value: family,
      onChange: (name: string) => set(style, fontStack([name])),
      options: offeredFonts(brand?.families ?? [], family ? [family] : []).map(({ family: name, group }) => ({
        value: name,
        label: name,
        group: groups[group],
      })),
    }
  }
  const [color, size] = [t('globalStyles.color', 'Color'), t('globalStyles.size', 'Size')]
  return (
    <>
      <PanelSection
        title={isMail ? t('globalStyles.ofMail', 'The whole email') : t('globalStyles.ofSite', 'The whole site')}
      >
        <GlobalStyleColorRow {...row(t('globalStyles.background', 'Background'), looks.background)} />
      </PanelSection>
      <PanelSection title={t('fonts.text', 'Text')}>
        <GlobalStyleSelectRow {...font(looks.textFont, brand?.roles.body)} />
        <GlobalStyleColorRow {...row(color, looks.text)} />
        <GlobalStyleSizeRow {...row(size, looks.textSize)} />
      </PanelSection>
      <PanelSection title={t('fonts.headings', 'Headings')}>
        <GlobalStyleSelectRow {...font(looks.headingFont, brand?.roles.heading)} />
        <GlobalStyleColorRow {...row(color, looks.headings)} />
        {looks.headingSizes.map((style) => (
          <GlobalStyleSizeRow
            key={style.selector}
            {...row(t('globalStyles.heading', 'Heading {{level}}', { level: style.selector.slice(1) }), style)}
          />
        ))}
      </PanelSection>
      <PanelSection title={t('globalStyles.links', 'Links')}>
        <GlobalStyleColorRow {...row(color, looks.links)} />
        <GlobalStyleDecorationRow {...row(t('globalStyles.decoration', 'Underline'), looks.decoration)} />
      </PanelSection>
    </>
  )
}
