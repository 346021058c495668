import { useMutation } from '@tanstack/react-query'
import { Wand2 } from 'lucide-react'
import { FormProblem } from '~/modules/auth/services/frame/FormProblem'
import { RoadForm } from '~/modules/auth/services/frame/RoadForm'
import { LogoChoices } from '~/modules/auth/services/wizard/LogoChoices'
import { megabyte } from '~/packages/core/files/megabyte'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isWrongEmail } from '~/packages/core/people/isEmail'
import { PhoneField } from '~/shared/people/PhoneField'
import { Button } from '~/shared/ui/Button'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { FileDrop } from '~/shared/ui/FileDrop'
import { TextField } from '~/shared/ui/TextField'
import { StepEnd } from './StepEnd'
import type { BrandStepTools } from './useBrandStep'
import { useCustomersOnboardingWizard } from './useCustomersOnboardingWizard'

/** Stands in the colour field before a colour is chosen. */
const usualColor = '#2843dc'

export function BrandStep(tools: BrandStepTools) {
  const { t } = useTranslation('welcome')
  const { drawn, isNameWanted, uploadBrandStepLogo, generateBrandStepLogo, readSource, isUploading, isGenerating } =
    tools
  const { data, updateData, saveBasics, setCurrentStep } = useCustomersOnboardingWizard()
  const isNameless = !data.workspaceName.trim()
  const isMailWrong = isWrongEmail(data.businessEmail)
  const save = useMutation({
    mutationFn: () => saveBasics(),
    onSuccess: () => setCurrentStep(1),
    meta: { failureTitle: t('brand.notSaved', 'Your brand could not be saved') },
  })
  return (
    <RoadForm isReady={!isNameless && !isMailWrong} onSubmit={() => save.mutate()}>
      {(isTried) => (
        <>
          <TextField
            size="lg"
            label={t('brand.name', 'Workspace name')}
            autoComplete="organization"
            maxLength={80}
            value={data.workspaceName}
            onChange={(workspaceName) => updateData({ workspaceName })}
            problem={
              !isNameless
                ? undefined
                : isTried
                  ? t('brand.nameMissing', 'The workspace needs a name')
                  : isNameWanted
                    ? t('brandStep.enterWorkspaceNameFirst', 'Enter a workspace name first')
                    : undefined
            }
          />
          <div className="flex items-end gap-2">
            <span className="flex-1">
              <TextField
                size="lg"
                label={t('brand.website', 'Website')}
                type="url"
                autoComplete="url"
                placeholder="www.example.com"
                value={data.websiteUrl}
                onChange={(websiteUrl) => updateData({ websiteUrl })}
              />
            </span>
            <Button
              size="lg"
              loading={readSource.isPending}
              disabled={!data.websiteUrl.trim()}
              onClick={() => readSource.mutate(data.websiteUrl)}
            >
              {t('brand.read', 'Fill in from website')}
            </Button>
          </div>
          <FormProblem
            text={
              readSource.isError ? t('brand.unread', 'Nothing could be read there. Fill it in yourself.') : undefined
            }
          />
          <FileDrop
            label={t('brand.logo', 'Logo')}
            maxBytes={20 * megabyte}
            picture={data.logoUrl}
            disabled={isUploading}
            onFiles={([file]) => uploadBrandStepLogo(file)}
          />
          <LogoChoices logos={drawn} chosen={data.logoUrl} onChoose={(logoUrl) => updateData({ logoUrl })} />
          <Button icon={Wand2} size="lg" loading={isGenerating} onClick={generateBrandStepLogo}>
            {t('brand.draw', 'Draw a logo from the name')}
          </Button>
          <ColorPicker
            size="lg"
            label={t('brand.color', 'Brand color')}
            value={data.primaryColor || usualColor}
            onChange={(primaryColor) => updateData({ primaryColor })}
          />
          <TextField
            size="lg"
            label={t('brand.industry', 'Industry')}
            value={data.industry}
            onChange={(industry) => updateData({ industry })}
          />
          <TextField
            size="lg"
            label={t('brand.email', 'Email address')}
            type="email"
            autoComplete="email"
            value={data.businessEmail}
            onChange={(businessEmail) => updateData({ businessEmail })}
            problem={isTried && isMailWrong ? t('address.noAddress', 'Enter an email address') : undefined}
          />
          <PhoneField
            size="lg"
            label={t('brand.phone', 'Phone')}
            autoComplete="tel"
            value={data.businessPhone}
            onChange={(businessPhone) => updateData({ businessPhone })}
          />
          <TextField
            size="lg"
            label={t('brand.address', 'Address')}
            autoComplete="street-address"
            value={data.businessAddress}
            onChange={(businessAddress) => updateData({ businessAddress })}
          />
          <StepEnd loading={save.isPending || isUploading || isGenerating} />
        </>
      )}
    </RoadForm>
  )
}
