import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { drawLogos, readWebsite } from '~/modules/auth/services/wizard/brandSources'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { extractBrandColors } from '~/shared/brand/readLogo'
import { storeLogo } from '~/shared/brand/storeLogo'
import { showToast } from '~/shared/ui/showToast'
import type { CustomersOnboardingWizard } from './useCustomersOnboardingWizard'
import { applyExtractedBrandDetails } from './welcome'

const failed = { meta: { tellsFailure: true } }

/** The main colour of a picture that lies on this machine. */
async function extractLogoColor(file: File): Promise<string | undefined> {
  const address = URL.createObjectURL(file)
  try {
    return (await extractBrandColors(address))?.primary
  } finally {
    URL.revokeObjectURL(address)
  }
}

/** The ways to a logo, a colour and the details of the company. */
export function useBrandStep({ data, updateData }: CustomersOnboardingWizard, workspaceId: string) {
  const { t } = useTranslation('welcome')
  /** Marks to choose from. */
  const [drawn, setDrawn] = useState<string[]>([])
  /** Somebody wanted a logo before there was a name to draw. */
  const [isNameWanted, setNameWanted] = useState(false)

  const upload = useMutation({
    ...failed,
    mutationFn: async (file: File) => {
      const logoUrl = await storeLogo(file, workspaceId)
      return { logoUrl, primaryColor: await extractLogoColor(file) }
    },
    onSuccess: ({ logoUrl, primaryColor }) => {
      setDrawn([])
      updateData({ logoUrl, ...(primaryColor && { primaryColor }) })
      const title = primaryColor
        ? t('brandStep.logoUploadedAndColor', 'Logo uploaded & brand color detected!')
        : t('brandStep.logoUploaded', 'Logo uploaded!')
      showToast({ title })
    },
    onError: () => showToast({ kind: 'error', title: t('i18n.uploadFailed', 'Upload failed') }),
  })
  const uploadBrandStepLogo = (file: File | undefined) => {
    if (!file || !workspaceId) return
    if (file.type.startsWith('image/')) return upload.mutate(file)
    showToast({ kind: 'error', title: t('brandStep.uploadImageFile', 'Please upload an image file') })
  }

  const generate = useMutation({
    ...failed,
    mutationFn: async (businessName: string) => {
      const logos = await drawLogos({ businessName, industry: data.industry, logoPrompt: '' })
      const [first] = logos
      if (!first) throw new Error('No logo came')
      return { logos, first }
    },
    onSuccess: ({ logos, first }) => {
      setDrawn(logos)
      updateData({ logoUrl: first })
      showToast({ title: t('brandStep.logoGenerated', 'Logo generated!') })
    },
    onError: () => showToast({ kind: 'error', title: t('i18n.generationFailed', 'Generation failed') }),
  })
  const generateBrandStepLogo = () => {
    const name = data.workspaceName.trim()
    setNameWanted(!name)
    if (name) generate.mutate(name)
  }

  const readSource = useMutation({
    ...failed,
    mutationFn: readWebsite,
    onSuccess: ({ logoUrl, primaryColor, ...facts }) =>
      updateData((now) => {
        const filled = applyExtractedBrandDetails(now, facts)
        return {
          ...filled,
          logoUrl: filled.logoUrl || (logoUrl ?? ''),
          primaryColor: filled.primaryColor || (primaryColor ?? ''),
        }
      }),
  })
  return {
    drawn,
    isNameWanted,
    uploadBrandStepLogo,
    generateBrandStepLogo,
    readSource,
    isUploading: upload.isPending,
    isGenerating: generate.isPending,
    isBusy: upload.isPending || generate.isPending || readSource.isPending,
  }
}

export type BrandStepTools = ReturnType<typeof useBrandStep>
