import * as v from 'valibot'
import { readEntryPaper } from '~/backend/functions/legal/signLinks/entryPapers'
import { readEntry } from '~/backend/functions/legal/signLinks/visits'
import { job } from '~/backend/server/jobs/job'
import { keepMailFile } from '~/backend/server/mail/keepMailFile'
import { letterTo } from '~/backend/server/mail/letterTo'
import { sendToCustomer } from '~/backend/server/mail/sendToCustomer'

/** Makes the papers of an entry that was completed, and mails the signer their copy. */
export default job(v.object({ id: v.string() }), async ({ id }, { asService, finish, backend }) => {
  const [entry] = await asService((sql) =>
    sql.query(`select from inkvalor_powerform_submissions where id = $1 and status = 'completed'`, [id]),
  )
  if (!entry) return
  const { file, path, filename } = await readEntryPaper({ backend, asService }, id, 'signed')
  const certificate = await readEntryPaper({ backend, asService }, id, 'certificate')
  await finish(async (sql) => {
    const { signer_email, document, workspace, workspace_id } = await readEntry(sql, id)
    await sql.query(
      'update inkvalor_powerform_submissions set final_document_url = $2, certificate_url = $3 where id = $1',
      [id, path, certificate.path],
    )
    const content = new Blob([new Uint8Array(file)], { type: 'application/pdf' })
    const { t } = await letterTo(sql, workspace_id, signer_email)
    await sendToCustomer(
      sql,
      workspace_id,
      signer_email,
      {
        subject: t('letters:signing.copy', 'Your copy of “{{document}}”', { document }),
        text: `${t('letters:signing.copyText', 'You have signed “{{document}}”. Your copy is attached.', { document })}\n\n${workspace}`,
        attachments: [await keepMailFile(sql, backend, workspace_id, { name: filename, content })],
      },
      ['sales', 'support'],
    )
  })
})
