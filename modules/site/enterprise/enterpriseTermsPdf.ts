import { computeFileChecksum } from '~/modules/files/services/upload/checksum'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { isDraft } from '~/modules/site/services/terms/terms'
import { agreement, agreementDate, agreementVersion, type AgreementDocument } from './agreement'

type ReadFile = (path: string) => Promise<Uint8Array>

const hexOf = (bytes: Uint8Array) => Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('')

/** Tells which text a copy was made from: any other letter in it gives another one. */
const digestOf = (doc: AgreementDocument): Promise<string> =>
  computeFileChecksum(
    new File([JSON.stringify({ version: agreementVersion, effectiveDate: agreementDate, doc })], 'agreement.json'),
  )

/** A new copy of the agreement, with a name of its own. */
export async function writeEnterpriseTerms(doc = agreement, readFile?: ReadFile) {
  const sha256 = await digestOf(doc)
  const watermarkId = `ZVX-${hexOf(crypto.getRandomValues(new Uint8Array(5))).toUpperCase()}`
  const now = new Date().toISOString()
  const utcTime = `${now.slice(0, 19).replace('T', ' ')} UTC`
  const [{ createPdf }, { drawAgreement }] = await Promise.all([
    import('~/packages/core/pdf/createPdf'),
    import('./agreementPdf'),
  ])
  const pdf = await createPdf({ title: `Zorvex Master Software Agreement ${agreementVersion}`, readFile })
  const copy = { watermarkId, utcTime, sha256, version: agreementVersion, effectiveDate: agreementDate, isDraft }
  const bytes = await drawAgreement(pdf, doc, copy)
  const filename = `Zorvex-MSA-${agreementVersion}-${now.slice(0, 10)}-${watermarkId}.pdf`
  return { watermarkId, utcTime, sha256, filename, bytes }
}

/** Hands a new copy to the browser as a download. */
export async function generateEnterpriseTermsPdf() {
  const { bytes, ...copy } = await writeEnterpriseTerms()
  await saveBlobToDevice(new Blob([bytes as Uint8Array<ArrayBuffer>], { type: 'application/pdf' }), copy.filename)
  return copy
}
