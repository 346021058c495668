import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'

/** What was read from a document of the customer. */
export type Extraction = Extract<FunctionAnswer<'ai-contract-extract'>, { lineItems: unknown[] }>

/** Reads a PDF or a Word document. Its failures are codes, for which the page has words. */
export async function extractDocument(file: File, currency: string): Promise<Extraction> {
  const sent = { url: await dataUrlOf(file), filename: file.name, mimeType: file.type }
  const { text, error } = await callFunction('extract-document-text', sent)
  if (error) throw new Error(error)
  if (!text?.trim()) throw new Error('no_text')
  const wish = { text, fileName: file.name, context: 'invoice', currency }
  const read = await callFunction('ai-contract-extract', wish)
  if (!read.lineItems) throw new Error('no_text')
  return read
}
