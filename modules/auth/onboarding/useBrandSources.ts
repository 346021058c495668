/*
 * Gathers the ways in which the wizard comes by a logo and colours, and writes what they find into
 * its data through `change`. An upload, a drawn mark and a website or document each run as a
 * mutation, whose pending state the wizard shows. They meet in `takeColors`, which derives colours
 * from a logo. Only the drawn marks to choose from are kept here.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { drawLogos, readDocument, readWebsite, type FoundBrand } from '~/modules/auth/services/wizard/brandSources'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { errorMessageOf } from '~/packages/db/backendError'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { showToast } from '~/shared/ui/showToast'
import { storeLogo } from '~/shared/brand/storeLogo'
import { readLogo } from '~/shared/brand/readLogo'
import type { Wizard } from './useWizard'
import { applyExtractedBrandFacts } from './wizard'

const failed = { meta: { tellsFailure: true } }

/** The ways to colours and a logo: a picture, a website or document, or a mark that is drawn. */
export function useBrandSources({ data, change }: Pick<Wizard, 'data' | 'change'>, userId: string) {
  const { t } = useTranslation('onboarding')
  /** Marks to choose from. */
  const [drawn, setDrawn] = useState<string[]>([])
  // The error's own message wins if it has one. A network failure, or an error without a message,
  // falls back to `otherwise`.
  const tell = (error: unknown, otherwise: string) =>
    showToast({ kind: 'error', title: (!isNetworkFailure(error) && errorMessageOf(error, '')) || otherwise })

  const takeColors = async (url: string) => {
    const suggestedColors = (await readLogo(url))?.colors
    // Without a reading the present colours stay as they are.
    if (!suggestedColors) return
    const { primary, secondary } = suggestedColors
    change({ primaryColor: primary, secondaryColor: secondary, suggestedColors, brandingSkipped: false })
  }

  const uploadWizardLogo = useMutation({
    ...failed,
    mutationFn: async (file: File) => {
      // Marks drawn earlier are no longer on offer once somebody brings a picture of their own.
      setDrawn([])
      // Shown at once; only the stored picture outlives the page.
      const preview = URL.createObjectURL(file)
      change({ logoUrl: preview })
      try {
        // Colours are read from the local preview, so they needn't wait for the upload. If either
        // of the two fails, the logo is emptied below.
        const [logoUrl] = await Promise.all([storeLogo(file, userId), takeColors(preview)])
        change({ logoUrl })
        // The delay gives the page time to change to the stored picture before the preview's
        // address stops working.
        setTimeout(() => URL.revokeObjectURL(preview), 2000)
      } catch (error) {
        URL.revokeObjectURL(preview)
        change({ logoUrl: '' })
        // Thrown again so that the mutation counts as failed and `onError` runs.
        throw error
      }
    },
    onSuccess: () => showToast({ title: t('brand.logoUploaded', 'Logo uploaded!') }),
    onError: () => showToast({ kind: 'error', title: t('brand.uploadFailed', 'Upload failed') }),
  })

  const chooseLogo = (logoUrl: string) => {
    change({ logoUrl })
    void takeColors(logoUrl)
  }

  const generateWizardLogos = useMutation({
    ...failed,
    mutationFn: () =>
      drawLogos({
        businessName: data.workspaceName.trim(),
        industry: data.industry,
        logoPrompt: data.brandDescription,
      }),
    onSuccess: (logos) => {
      const [first] = logos
      // An empty list is a success for the mutation, so it has to be reported here. The logo and
      // earlier marks stay.
      if (!first) {
        const title = t(
          'brand.generationEmpty',
          'No logo was generated — try uploading or pulling from a website instead.',
        )
        return showToast({ kind: 'error', title })
      }
      setDrawn(logos)
      chooseLogo(first)
      showToast({ title: t('brand.logoGenerated', 'Logo generated!') })
    },
    onError: (error) => tell(error, t('brand.generationFailed', 'Could not generate logo')),
  })

  const takeFacts = ({ logoUrl, ...facts }: FoundBrand) => {
    // Reading a source takes time. The function receives the data as it is at that moment, not as
    // it was when the reading began.
    change((current) => {
      const filled = applyExtractedBrandFacts(current, facts)
      // A logo that was found replaces the present one; otherwise that one stays.
      return { ...filled, logoUrl: logoUrl ?? filled.logoUrl, brandingSkipped: false }
    })
    // Colours that the source itself names come first. Reading the logo as well would overwrite
    // them.
    if (logoUrl && !facts.primaryColor) void takeColors(logoUrl)
  }
  const readSource = useMutation({
    ...failed,
    mutationFn: (source: File | string) => (typeof source === 'string' ? readWebsite(source) : readDocument(source)),
    onSuccess: takeFacts,
  })

  const takeFile = (file: File) => {
    // A PDF is read for facts, while a picture becomes the logo. Other types start nothing and are
    // told at once.
    if (file.type === 'application/pdf') return readSource.mutate(file)
    if (file.type.startsWith('image/')) return uploadWizardLogo.mutate(file)
    showToast({ kind: 'error', title: t('brand.uploadImageOnly', 'Please upload an image') })
  }
  return { drawn, chooseLogo, takeFile, uploadWizardLogo, generateWizardLogos, readSource }
}

export type BrandSources = ReturnType<typeof useBrandSources>
