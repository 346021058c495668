import { languageOfTag } from '~/packages/core/languages/formats'
import { createPdf } from '~/packages/core/pdf/createPdf'
import { drawBrandedPdfHeader } from '~/packages/core/pdf/drawBrandedPdfHeader'
import { translations } from '~/packages/core/translations'
import { type JsonObject, jsonText } from '~/packages/db/jsonObject'
import { logoInPixels } from '~/shared/brand/logoInPixels'

export type BoardReport = {
  branding: JsonObject
  company: JsonObject
  title: string
  subtitle: string
  sections: { title: string; lines: string[] }[]
}

/** The board report as a file: the company's head, then each section with its lines. */
export async function writeBoardReport({ sections, ...head }: BoardReport): Promise<Blob> {
  const country = jsonText(head.company.country)
  const pdf = await createPdf({ title: head.title, language: languageOfTag(translations.language), country })
  const { logo_url } = head.branding
  const branding = { ...head.branding, logo_url: typeof logo_url === 'string' ? await logoInPixels(logo_url) : null }
  let y = await drawBrandedPdfHeader(pdf, { ...head, branding })
  for (const { title, lines } of sections) {
    // A heading is never the last line of a page.
    if (y + 8 > pdf.bottom) {
      pdf.newPage()
      y = pdf.margin + 4
    }
    y = (await pdf.flow(title, y, { size: 12, bold: true })) + 2
    for (const line of lines) y = (await pdf.flow(line, y)) + 1
    y += 6
  }
  return new Blob([(await pdf.save()) as BlobPart], { type: 'application/pdf' })
}
