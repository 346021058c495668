import { frameOfFilm } from '~/modules/brand/services/filmFrame'
import { BrandImageField } from '~/modules/brand/services/portals/BrandImageField'
import type { SalesPortal } from '~/modules/brand/services/portals/salesPortals'
import { useShopRights } from '~/modules/brand/shop/shopData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FormSection } from '~/shared/ui/FormSection'
import { SaveBar } from '~/shared/ui/SaveBar'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useShopForm } from './useShopForm'

/** How the shop greets its customers. */
export function WelcomeTab({ shop }: { shop: SalesPortal }) {
  const { t } = useTranslation('salesPortal')
  const { canEdit } = useShopRights()
  const { form, change, bar } = useShopForm(shop)
  const isUnknown = form.videoUrl.trim() !== '' && !frameOfFilm(form.videoUrl)
  return (
    <fieldset disabled={!canEdit} className="max-w-form">
      <FormSection title={t('welcome.words', 'Words at the top')} columns={1}>
        <Textarea
          label={t('welcome.description', 'In one sentence')}
          rows={2}
          maxLength={300}
          value={form.description}
          onChange={(description) => change({ description })}
        />
        <Textarea
          label={t('welcome.text', 'Welcome text')}
          rows={4}
          maxLength={2000}
          value={form.welcomeText}
          onChange={(welcomeText) => change({ welcomeText })}
        />
        <TextField
          label={t('welcome.film', 'Welcome video')}
          type="url"
          placeholder="https://"
          autoComplete="off"
          help={t('welcome.filmHelp', 'The address of a video on YouTube or Vimeo')}
          problem={isUnknown ? t('welcome.noFilm', 'This is not a video on YouTube or Vimeo') : undefined}
          value={form.videoUrl}
          onChange={(videoUrl) => change({ videoUrl })}
        />
      </FormSection>
      <FormSection
        title={t('welcome.logos', 'Logos')}
        text={t('welcome.logosText', 'Without them, the shop shows your company’s logo')}
      >
        <BrandImageField
          slot="shop-logo"
          label={t('portals:builder.logoLightLabel', 'Light Mode Logo')}
          value={form.logo_url}
          onChange={(logo_url) => change({ logo_url })}
        />
        <BrandImageField
          slot="shop-logo-dark"
          isDark
          label={t('portals:builder.logoDarkLabel', 'Dark Mode Logo')}
          value={form.logo_url_dark}
          onChange={(logo_url_dark) => change({ logo_url_dark })}
        />
      </FormSection>
      <SaveBar {...bar} />
    </fieldset>
  )
}
