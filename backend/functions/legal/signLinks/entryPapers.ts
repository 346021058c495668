import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { certificatePdf, type CertifiedEvent } from '~/backend/functions/legal/signing/certificatePdf'
import { letterTo } from '~/backend/server/mail/letterTo'
import { paperAside } from '~/backend/functions/legal/signing/paperAside'
import { readSealed, storeSealed } from '~/backend/functions/legal/signing/storeSealed'
import { entryFolder, readEntry, type Entry } from './visits'

type Transaction = <T>(work: (sql: Sql) => Promise<T>) => Promise<T>
type Place = { backend: Backend; asService: Transaction }

export type EntryPaper = 'signed' | 'certificate' | 'complete'

async function completed({ asService }: Place, id: string): Promise<Entry> {
  const entry = await asService((sql) => readEntry(sql, id))
  if (entry.status !== 'completed') throw new FunctionProblem(409, 'This person has not signed yet')
  return entry
}

async function certificate({ asService }: Place, entry: Entry): Promise<Uint8Array> {
  // Before a mailbox has answered, anybody may have typed a name to its address.
  const events = await asService((sql) =>
    sql.query<CertifiedEvent>(
      `select event_type, case when event_type <> 'code_sent' then person_name end as person_name, email,
         ip_address, null as by, created_at as at from sign_link_events
       where submission_id = $1 and event_type in ('code_sent', 'verified', 'signed') order by created_at, id`,
      [entry.id],
    ),
  )
  const letter = await asService((sql) => letterTo(sql, entry.workspace_id, entry.signer_email))
  const { t } = letter
  return certificatePdf(
    {
      ...entry,
      name: entry.document,
      events,
      label: t('letters:certificate.entry', 'SignLink entry'),
      proof: t('letters:certificate.code', 'Code from their email'),
    },
    letter,
  )
}

/** A paper of an entry that was completed. Document and certificate are made once, from the version that the person has signed. */
export async function readEntryPaper(
  place: Place,
  id: string,
  paper: EntryPaper,
): Promise<{ file: Uint8Array; path: string; filename: string }> {
  const entry = await completed(place, id)
  const { backend, asService } = place
  const read = async (kind: 'signed' | 'certificate') => {
    const path = `${entryFolder(entry)}${kind}.pdf`
    await storeSealed(backend, asService, path, async () => ({
      type: 'application/pdf',
      bytes:
        kind === 'certificate'
          ? await certificate(place, entry)
          : await paperAside({
              file: await readSealed(backend, asService, entry.pdf_url),
              fields: entry.fields,
              answers: entry.answers ?? {},
            }),
    }))
    return { path, file: await readSealed(backend, asService, path) }
  }
  const filename = `${entry.document}-${entry.signer_email}-${paper}.pdf`
  if (paper !== 'complete') return { ...(await read(paper)), filename }
  const [signed, certified] = [await read('signed'), await read('certificate')]
  return { path: signed.path, file: await paperAside({ files: [signed.file, certified.file] }), filename }
}
