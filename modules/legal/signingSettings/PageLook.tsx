import { BackgroundField } from '~/modules/legal/services/signing/BackgroundField'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { BrandImageField } from '~/shared/brand/BrandImageField'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { FormSection } from '~/shared/ui/FormSection'
import { Switch } from '~/shared/ui/Switch'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useSigningBrand } from './useSigningBrand'
import type { SigningSettingsForm } from './useSigningSettings'

/** What signers see around their document. */
export function PageLook({ form: { draft, change } }: { form: SigningSettingsForm }) {
  const { t } = useTranslation('esignature')
  const workspaceId = useWorkspaceId()
  const brand = useSigningBrand(draft)
  return (
    <div data-shows="page">
      <FormSection
        title={t('look', 'Look of the signing page')}
        text={t('lookText', 'For envelopes and SignLinks. Emails to signers show the same logo and color.')}
      >
        <div className="grid content-start gap-4">
          <BrandImageField
            label={t('logo', 'Logo')}
            slot="signing_logo"
            value={draft.branding_logo_url}
            onChange={(branding_logo_url) => change({ branding_logo_url })}
          />
          <Switch
            label={t('showLogo', 'Show the logo')}
            value={draft.signing_page_show_logo}
            onChange={(signing_page_show_logo) => change({ signing_page_show_logo })}
          />
        </div>
        <div className="grid content-start gap-4">
          <TextField
            label={t('brandName', 'Company name')}
            placeholder={brand.workspace.name}
            maxLength={120}
            value={draft.branding_company_name}
            onChange={(branding_company_name) => change({ branding_company_name })}
          />
          <ColorPicker
            label={t('brandColor', 'Color')}
            value={brand.color ?? '#1f2937'}
            onChange={(branding_primary_color) => change({ branding_primary_color })}
          />
          <Switch
            label={t('showBranding', 'Show name and color')}
            value={draft.signing_page_show_branding}
            onChange={(signing_page_show_branding) => change({ signing_page_show_branding })}
          />
        </div>
        <ColorPicker
          label={t('backgroundColor', 'Background color')}
          none={t('noBackground', 'As usual')}
          value={draft.signing_page_background_color}
          onChange={(signing_page_background_color) => change({ signing_page_background_color })}
        />
        <BackgroundField
          place={`${workspaceId}/signing-bg-`}
          value={draft.signing_page_background_image || null}
          uploaded={t('envelopeSettings.backgroundImageUploaded', 'Background image uploaded')}
          onChange={(path) => change({ signing_page_background_image: path ?? '' })}
        />
      </FormSection>
      <FormSection title={t('pageWords', 'Words on the signing page')} columns={1}>
        <Textarea
          label={t('welcome', 'Welcome')}
          help={t('welcomeHelp', 'Above the document, unless its sender writes something else')}
          maxLength={1000}
          value={draft.signing_page_welcome_message}
          onChange={(signing_page_welcome_message) => change({ signing_page_welcome_message })}
        />
        <Textarea
          label={t('legalText', 'Legal text')}
          help={t('legalHelp', 'Beside “Finish”. Without words of yours it says that the signature binds')}
          maxLength={2000}
          value={draft.signing_page_legal_disclaimer}
          onChange={(signing_page_legal_disclaimer) => change({ signing_page_legal_disclaimer })}
        />
        <Textarea
          label={t('completion', 'After signing')}
          maxLength={1000}
          value={draft.signing_page_completion_message}
          onChange={(signing_page_completion_message) => change({ signing_page_completion_message })}
        />
      </FormSection>
    </div>
  )
}
