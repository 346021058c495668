import { useTranslation } from '~/packages/core/languages/useTranslation'
import { jsonObject } from '~/packages/db/jsonObject'
import { resolveBrandStyle } from '~/shared/documents/brandStyle'
import { documentFonts } from '~/packages/core/documents/webFonts'
import { WayTo } from '~/shared/nav/WayTo'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { FormSection } from '~/shared/ui/FormSection'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { BrandImageField } from '~/shared/brand/BrandImageField'
import { LogoProposals } from './LogoProposals'
import type { WorkspaceForm } from './useWorkspaceForm'

const ofStyle = 'style'

type Props = Pick<WorkspaceForm, 'brand' | 'changeBrand'> & { styleId: string | undefined }

export function BrandForm({ brand, changeBrand, styleId }: Props) {
  const { t } = useTranslation('ui-settings')
  const text = (name: string) => (typeof brand[name] === 'string' ? brand[name] : '')
  const { colors } = resolveBrandStyle(brand, styleId)
  const isNameless = !text('company_name').trim()

  const typeface = (role: 'heading' | 'body', name: 'heading_font' | 'font_family') => {
    const fonts = jsonObject(brand.fonts)
    const chosen = (typeof fonts[role] === 'string' && fonts[role]) || text(name)
    const names = chosen && !documentFonts.includes(chosen) ? [chosen, ...documentFonts] : documentFonts
    return {
      value: chosen || ofStyle,
      options: [
        { value: ofStyle, label: t('brand.fontOfStyle', 'From the style') },
        ...names.map((value) => ({ value, label: value })),
      ],
      onChange: (next: string) => {
        const family = next === ofStyle ? '' : next
        // Some programs keep the typefaces in a record of their own, which then counts.
        changeBrand({ [name]: family, ...(brand.fonts ? { fonts: { ...fonts, [role]: family } } : {}) })
      },
    }
  }
  return (
    <>
      <FormSection title={t('brand.name', 'Name')} columns={1}>
        <TextField
          label={t('brand.workspaceName', 'Workspace name')}
          required
          value={text('company_name')}
          onChange={(company_name) => changeBrand({ company_name })}
          problem={isNameless ? t('brand.nameMissing', 'The workspace needs a name') : undefined}
        />
      </FormSection>
      <FormSection
        title={t('brand.logo', 'Logo')}
        text={t('brand.logoText', 'PNG, JPG or SVG, up to 5 MB')}
        columns={1}
      >
        <WayTo href="/brand/hub">{t('brand.all', 'All logos, colors and fonts are in the Brand hub')}</WayTo>
        <div className="grid grid-cols-2 gap-4 sm:grid-cols-3">
          <BrandImageField
            label={t('brand.onLight', 'On light')}
            slot="logo_url"
            value={text('logo_url')}
            onChange={(logo_url) => changeBrand({ logo_url })}
          />
          <BrandImageField
            label={t('brand.onDark', 'On dark')}
            slot="logo_dark_url"
            isOnDark
            value={text('logo_dark_url')}
            onChange={(logo_dark_url) => changeBrand({ logo_dark_url })}
          />
          <BrandImageField
            label={t('brand.tabIcon', 'Browser tab')}
            slot="favicon_url"
            value={text('favicon_url')}
            onChange={(favicon_url) => changeBrand({ favicon_url })}
          />
        </div>
        <LogoProposals
          url={text('logo_url')}
          primary={colors.primary}
          secondary={colors.secondary}
          onTake={(proposed) => changeBrand({ primary_color: proposed.primary, secondary_color: proposed.secondary })}
        />
      </FormSection>
      <FormSection title={t('brand.colors', 'Colors')} columns={1}>
        <div className="grid grid-cols-1 gap-4 sm:grid-cols-3">
          <ColorPicker
            label={t('brand.primary', 'Primary')}
            value={colors.primary}
            onChange={(primary_color) => changeBrand({ primary_color })}
          />
          <ColorPicker
            label={t('brand.secondary', 'Secondary')}
            value={colors.secondary}
            onChange={(secondary_color) => changeBrand({ secondary_color })}
          />
          <ColorPicker
            label={t('brand.accent', 'Accent')}
            value={colors.accent}
            onChange={(accent_color) => changeBrand({ accent_color })}
          />
        </div>
      </FormSection>
      <FormSection title={t('brand.typefaces', 'Fonts')}>
        <Select label={t('brand.headings', 'Headings')} {...typeface('heading', 'heading_font')} />
        <Select label={t('brand.text', 'Text')} {...typeface('body', 'font_family')} />
      </FormSection>
    </>
  )
}
