import { readPublicFile } from '~/backend/server/readPublicFile'
import { createPdf } from '~/packages/core/pdf/createPdf'

export type CertifiedEvent = {
  event_type: string
  person_name: string | null
  email: string | null
  ip_address: string | null
  by: string | null
  at: string
}
export type Certified = {
  id: string
  name: string
  workspace: string
  document_hash: string | null
  events: CertifiedEvent[]
  /** What the id belongs to, and what stands for each signer: with an envelope the link in their mail. */
  label?: string
  proof?: string
}

const words: Record<string, string> = {
  sent: 'Sent the document',
  notified: 'Was asked to sign by email',
  reminded: 'Was reminded by email',
  opened: 'Opened the document',
  code_sent: 'Was sent a code by email',
  verified: 'Confirmed who they are',
  signed: 'Signed',
  completed: 'All have signed',
}

const time = new Intl.DateTimeFormat('en-GB', { dateStyle: 'medium', timeStyle: 'medium', timeZone: 'UTC' })

/** What was written down while people signed, as a paper that goes with the document. */
export async function certificatePdf(certified: Certified): Promise<Uint8Array> {
  const { id, name, workspace, document_hash, events, label = 'Envelope', proof = 'Link in their email' } = certified
  const pdf = await createPdf({ title: `Certificate of ${name}`, readFile: readPublicFile })
  const { margin, width } = pdf
  const room = width - 2 * margin
  const grey = { size: 9, color: '#5f5f66' }
  const written = (at: string) => `${time.format(new Date(at))} UTC`
  let y = await pdf.text('Certificate of completion', margin, 26, { size: 20, bold: true, width: room })
  y = await pdf.text(name, margin, y + 2, { size: 12, width: room })
  y = await pdf.text(workspace, margin, y + 1, { ...grey, width: room })
  for (const [title, value] of [
    [label, id],
    ['Fingerprint of the document (SHA-256)', document_hash ?? 'None'],
  ] as const) {
    await pdf.text(title, margin, y + 5, grey)
    y = await pdf.text(value, margin, y + 10, { size: 9, width: room })
  }
  const signed = events.filter(({ event_type }) => event_type === 'signed')
  const proofs = (email: string | null) => [
    proof,
    ...events.flatMap((event) => (event.event_type === 'verified' && event.email === email && event.by) || []),
  ]
  await pdf.text('Signatures', margin, y + 8, { size: 13, bold: true })
  y = await pdf.table(
    [
      { title: 'Name', share: 1.2 },
      { title: 'Email', share: 1.6 },
      { title: 'Signed', share: 1.4 },
      { title: 'Confirmed by', share: 1.3 },
    ],
    signed.map(({ person_name, email, at }) => [
      person_name ?? '',
      email ?? '',
      written(at),
      [...new Set(proofs(email))].join(', '),
    ]),
    y + 12,
  )
  if (y > pdf.bottom - 50) {
    pdf.newPage()
    y = margin
  }
  await pdf.text('What happened', margin, y + 12, { size: 13, bold: true })
  await pdf.table(
    [
      { title: 'Time', share: 1.4 },
      { title: 'Who', share: 1.7 },
      { title: 'What', share: 1.5 },
      { title: 'Network address', share: 1.1 },
    ],
    events.flatMap(({ event_type, person_name, email, ip_address, by, at }) => {
      const what = words[event_type]
      if (!what) return []
      return [
        [written(at), [person_name, email].filter(Boolean).join('\n'), by ? `${what}: ${by}` : what, ip_address ?? ''],
      ]
    }),
    y + 16,
  )
  return pdf.save()
}
