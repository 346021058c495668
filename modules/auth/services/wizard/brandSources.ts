/*
 * Gathers material for a brand: drawn marks, or facts from a website or a PDF. All three ways go
 * through the extract-brand function, whose arguments tell it what to do; failures reach the
 * caller.
 */
import { callFunction } from '~/packages/db/callFunction'
import { pdfFirstPageText, renderPdfFirstPage } from '~/shared/pdf/pdfFirstPage'
import { extractBrandColors } from '~/shared/brand/readLogo'
import type { BrandFacts } from './brandFacts'

type Wish = { businessName: string; industry: string; logoPrompt: string }

/** A few simple marks, for a business that has no logo yet. Empty when none came. */
export async function drawLogos({ businessName, industry, logoPrompt }: Wish): Promise<string[]> {
  const answer = await callFunction('extract-brand', {
    generateLogo: true,
    isOnboarding: true,
    businessName: businessName || 'My Brand',
    count: 3,
    ...(industry && { industry }),
    ...(logoPrompt && { logoPrompt }),
  })
  // The single logo comes first, then the list, without blanks and repeats: "a" with the list "a",
  // "b" gives "a", "b". LogoChoices relies on this for its keys.
  const urls = [answer.logoUrl, ...(answer.logos ?? []).map(({ url }) => url)]
  return [...new Set(urls.filter((url): url is string => Boolean(url)))]
}

export type FoundBrand = BrandFacts & { logoUrl?: string }

export const readWebsite = (url: string) => callFunction('extract-brand', { url })

/** Takes what a letterhead or a menu says, and its colours. */
export async function readDocument(file: File): Promise<FoundBrand> {
  const [text, picture] = await Promise.all([pdfFirstPageText(file), renderPdfFirstPage(file)])
  // Stops before anything is sent to the function.
  if (!picture) throw new Error('This file could not be read')
  const [facts, colors] = await Promise.all([
    callFunction('extract-brand', { text }),
    extractBrandColors(`data:image/jpeg;base64,${picture}`),
  ])
  // The colours come last so that those of the picture replace any in the facts, even with
  // undefined when none were found.
  return { ...facts, primaryColor: colors?.primary, secondaryColor: colors?.secondary }
}
