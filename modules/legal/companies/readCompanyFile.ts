import {
  nothingFound,
  parseBusinessDocumentImages,
  parseBusinessDocumentText,
  type BusinessDocumentResult,
} from '~/modules/legal/services/businessDocument'
import { readDocument } from '~/shared/reading/readDocument'

/** Reads a registry extract, typed or scanned, or a picture of one. */
export async function readCompanyFile(file: File): Promise<BusinessDocumentResult> {
  try {
    const content = await readDocument(file)
    return 'text' in content
      ? await parseBusinessDocumentText(content.text, file.name)
      : await parseBusinessDocumentImages(content.pictures, file.name)
  } catch {
    return { success: false, entity: {}, shareCapital: {}, shareholders: [], officers: [], error: nothingFound }
  }
}
