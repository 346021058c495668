import { callFunction } from '~/packages/db/callFunction'
import { blobOfDataUrl } from '~/packages/core/files/blobOfDataUrl'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import type { WholeEnvelope } from './envelopesData'

type Finished = Pick<WholeEnvelope, 'id' | 'name'>
export type FetchedFile = { blob?: Blob; url?: string; filename: string }

async function read(address: string): Promise<Blob> {
  const answer = await fetch(address)
  if (!answer.ok) throw new Error('Download failed')
  return answer.blob()
}

/** Saves what lies under an address. */
export const downloadFile = async (address: string, filename: string) => saveBlobToDevice(await read(address), filename)

/** The document that all have signed. Where it is missing, it is made. */
export async function fetchSigned({ id, name }: Finished) {
  const snapshotUrl = await callFunction('generate-signed-envelope', { envelopeId: id }, 'snapshotUrl')
  return { blob: await read(snapshotUrl), filename: `${name}.pdf` }
}

/** The certificate of what happened while people signed. */
export async function fetchCertificate({ id, name }: Finished): Promise<FetchedFile> {
  const { pdfBase64 } = await callFunction('generate-certificate-pdf', { envelopeId: id, includeAuditTrail: true })
  return { blob: blobOfDataUrl(`data:application/pdf;base64,${pdfBase64}`), filename: `${name}-certificate.pdf` }
}
