import { createHash } from 'node:crypto'
import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { findObject, saveObject } from '~/backend/server/storage/storedObject'
import type { EnvelopePage } from '~/packages/core/signing/envelopeFields'
import { unpacksToMuch } from './unpacksToMuch'

const bucket = 'agreement-files'

type Document = {
  /** In which all files of the record lie. */
  folder: string
  /** Where they are closed, in that folder. */
  sealed?: string
  pdf_url: string
  pdf_pages: EnvelopePage[]
}
type Sealed = Pick<Document, 'pdf_url' | 'pdf_pages'> & { document_hash: string }

/**
 * Copies the file and the pictures of its pages to where nobody replaces them: what people sign stays as they saw it. `copied`
 * gets the bytes that are new on the disk, to be removed if the transaction fails.
 */
export async function sealDocument(
  sql: Sql,
  { files }: Backend,
  { folder, sealed = 'sealed', ...document }: Document,
  copied: string[],
): Promise<Sealed> {
  async function seal(path: string, name: string) {
    // A name is soon written: only what was stored for this record goes out with it.
    if (!path.startsWith(folder)) throw new FunctionProblem(422, 'The document is not ready to be signed')
    const object = await findObject(sql, { bucket, name: path })
    const version = await files.copy(object.version)
    copied.push(version)
    const target = `${folder}${sealed}/${name}`
    const metadata = { ...object.metadata, eTag: `"${version}"` }
    await saveObject(sql, { bucket, name: target }, { ...object, owner_id: null, version, metadata }, false)
    return { target, version, size: object.metadata.size }
  }
  const file = await seal(document.pdf_url, 'document.pdf')
  const hash = createHash('sha256')
  const pieces: Uint8Array[] = []
  for await (const piece of files.read(file.version, 0, file.size - 1)) {
    pieces.push(piece)
    hash.update(piece)
  }
  const whole = Buffer.concat(pieces)
  if (whole.toString('latin1', 0, 4) !== '%PDF') throw new FunctionProblem(422, 'The document is not a PDF file')
  if (await unpacksToMuch(whole))
    throw new FunctionProblem(422, 'This PDF is too complex to be signed. Print it to a new file, and send that one')
  const pages: EnvelopePage[] = []
  for (const [index, page] of document.pdf_pages.entries()) {
    // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
    const { target } = await seal(page.path, `page-${index + 1}.${page.path.split('.').at(-1)}`)
    pages.push({ ...page, path: target })
  }
  return { pdf_url: file.target, pdf_pages: pages, document_hash: hash.digest('hex') }
}
