import * as v from 'valibot'
import { readSignableRequest } from '~/backend/functions/knowledge/signables/readSignableRequest'
import { signedPaper } from '~/backend/functions/knowledge/signables/signedPaper'
import { readSealed, storeSealed } from '~/backend/functions/legal/signing/storeSealed'
import { job } from '~/backend/server/jobs/job'
import { keepMailFile } from '~/backend/server/mail/keepMailFile'
import { letterTo } from '~/backend/server/mail/letterTo'
import { sendToCustomer } from '~/backend/server/mail/sendToCustomer'

/** Makes the paper of a document that was signed, and mails its recipient their copy. */
export default job(v.object({ id: v.string() }), async ({ id }, { asService, finish, backend }) => {
  const [signed] = await asService((sql) =>
    sql.query(`select from signable_requests where id = $1 and status = 'signed'`, [id]),
  )
  if (!signed) return
  const request = await asService((sql) => readSignableRequest(sql, id))
  const { workspace_id, document, email, workspace } = request
  const path = `${workspace_id}/signable_requests/${id}/sealed/signed.pdf`
  const letter = await asService((sql) => letterTo(sql, workspace_id, email))
  const { t } = letter
  await storeSealed(backend, asService, path, async () => ({
    type: 'application/pdf',
    bytes: await signedPaper(request, letter),
  }))
  const file = await readSealed(backend, asService, path)
  await finish(async (sql) => {
    await sql.query('update signable_requests set document_path = $2 where id = $1', [id, path])
    const content = new Blob([new Uint8Array(file)], { type: 'application/pdf' })
    await sendToCustomer(
      sql,
      workspace_id,
      email,
      {
        subject: t('letters:signing.copy', 'Your copy of “{{document}}”', { document }),
        text: `${t('letters:signing.copyText', 'You have signed “{{document}}”. Your copy is attached.', { document })}\n\n${workspace}`,
        attachments: [await keepMailFile(sql, backend, workspace_id, { name: `${document}.pdf`, content })],
        signable: id,
      },
      ['sales', 'support'],
    )
  })
})
