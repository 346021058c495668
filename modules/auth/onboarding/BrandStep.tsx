/*
 * Collects logo, colors and company details in the middle step of the wizard, between the name at
 * 0 and step 2. Nothing is kept here: what people type goes through change into the shared wizard
 * data, while uploads, reading a website and drawing logos run through sources. Both ways forward
 * record whether branding was skipped before they move on.
 */
import { Wand2 } from 'lucide-react'
import { megabyte } from '~/packages/core/files/megabyte'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isWrongEmail } from '~/packages/core/people/isEmail'
import { FormProblem } from '~/modules/auth/services/frame/FormProblem'
import { RoadForm } from '~/modules/auth/services/frame/RoadForm'
import { LogoChoices } from '~/modules/auth/services/wizard/LogoChoices'
import { StepButtons } from '~/modules/auth/services/wizard/StepButtons'
import { Button } from '~/shared/ui/Button'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { FileDrop } from '~/shared/ui/FileDrop'
import { TextField } from '~/shared/ui/TextField'
import { CompanyDetails } from './CompanyDetails'
import type { BrandSources } from './useBrandSources'
import type { Wizard } from './useWizard'

/** Stands in a colour field before a colour is chosen. */
const ownColor = '#2843dc'

export function BrandStep({ data, change, goTo, sources }: Wizard & { sources: BrandSources }) {
  const { t } = useTranslation('onboarding')
  const { drawn, chooseLogo, takeFile, generateWizardLogos, readSource } = sources
  const { suggestedColors: found } = data
  // Without found colors this stays empty, and the pickers offer no swatches.
  const swatches = found && [
    { value: found.primary, label: t('brand.firstFound', 'Logo 1') },
    { value: found.secondary, label: t('brand.secondFound', 'Logo 2') },
  ]
  // Only the flag changes. A logo or color entered before stays in the data, so readers of the
  // data have to look at brandingSkipped as well.
  const skip = () => {
    change({ brandingSkipped: true })
    goTo(2)
  }
  /** Whoever chooses no colour keeps the usual one; a logo in black and white has none to give. */
  const goOn = () => {
    // Worked out anew each time, so coming back after a skip and adding a logo clears the flag. A
    // logo without a color gives true && false, so branding counts; neither of the two gives true.
    // A second color alone does not count as branding.
    change({ brandingSkipped: !data.primaryColor && !data.logoUrl })
    goTo(2)
  }

  // The email address is edited in CompanyDetails further down, but it is this form that holds
  // people back while it is wrong. isTried goes down with the data so that the field there can
  // explain why. FileDrop hands over a list, of which only the first file is taken, and an empty
  // list does nothing.
  return (
    <RoadForm isReady={!isWrongEmail(data.businessEmail)} onSubmit={goOn}>
      {(isTried) => (
        <>
          <FileDrop
            label={t('brand.logo', 'Your logo, or a PDF that shows it')}
            accept="image/*,.pdf"
            maxBytes={20 * megabyte}
            picture={data.logoUrl}
            onFiles={([file]) => file && takeFile(file)}
          />
          <div className="flex items-end gap-2">
            <span className="flex-1">
              <TextField
                size="lg"
                label={t('brand.website', 'Or take it from your website')}
                type="url"
                name="url"
                autoComplete="url"
                placeholder="www.example.com"
                value={data.websiteUrl}
                onChange={(websiteUrl) => change({ websiteUrl, hasNoWebsite: false })}
              />
            </span>
            <Button
              size="lg"
              loading={readSource.isPending}
              disabled={!data.websiteUrl.trim()}
              onClick={() => readSource.mutate(data.websiteUrl)}
            >
              {t('brand.read', 'Read')}
            </Button>
          </div>
          <FormProblem
            text={
              readSource.isError
                ? t('brand.unread', 'We could not find anything there. Continue without it, or try something else.')
                : undefined
            }
          />
          <LogoChoices logos={drawn} chosen={data.logoUrl} onChoose={chooseLogo} />
          <Button
            icon={Wand2}
            size="lg"
            loading={generateWizardLogos.isPending}
            onClick={() => generateWizardLogos.mutate()}
          >
            {t('brand.draw', 'Draw a simple logo for me')}
          </Button>
          <div className="grid grid-cols-2 gap-4">
            <ColorPicker
              size="lg"
              label={t('brand.primary', 'Main color')}
              value={data.primaryColor || ownColor}
              onChange={(primaryColor) => change({ primaryColor, brandingSkipped: false })}
              swatches={swatches}
            />
            <ColorPicker
              size="lg"
              label={t('brand.secondary', 'Second color')}
              value={data.secondaryColor || data.primaryColor || ownColor}
              onChange={(secondaryColor) => change({ secondaryColor })}
              swatches={swatches}
            />
          </div>
          <CompanyDetails data={data} change={change} isTried={isTried} />
          <StepButtons onBack={() => goTo(0)} />
          <Button variant="link" onClick={skip}>
            {t('brand.skip', 'Skip this for now')}
          </Button>
        </>
      )}
    </RoadForm>
  )
}
