import * as v from 'valibot'
import { certificateOf, signedPaper } from '~/backend/functions/legal/signing/finishedPapers'
import { signingLink } from '~/backend/functions/legal/signing/signingLink'
import { job } from '~/backend/server/jobs/job'
import { sendToCustomer } from '~/backend/server/mail/sendToCustomer'

type Person = { id: string; name: string; email: string; document: string; workspace_id: string; workspace: string }

/** Makes the papers of an envelope that all have signed, and tells everybody where their copy is. */
export default job(v.object({ id: v.string() }), async ({ id }, { asService, finish, backend }) => {
  const [done] = await asService((sql) =>
    sql.query(`select from inkvalor_envelopes where id = $1 and status = 'completed'`, [id]),
  )
  if (!done) return
  await signedPaper({ backend, asService }, id)
  await certificateOf({ backend, asService }, id)
  await finish(async (sql) => {
    const people = await sql.query<Person>(
      `select s.id, s.name, s.email, e.name as document, e.workspace_id, w.name as workspace
       from inkvalor_envelope_signers s join inkvalor_envelopes e on e.id = s.envelope_id join workspaces w on w.id = e.workspace_id
       where e.id = $1 and s.email is not null order by s.created_at, s.id`,
      [id],
    )
    for (const person of people) {
      // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
      const href = await signingLink(sql, backend, person)
      const text = `Hi ${person.name},\n\nAll have signed “${person.document}”. You can open your copy here:\n\n${href}\n\n${person.workspace}`
      // oxlint-disable-next-line no-await-in-loop
      await sendToCustomer(
        sql,
        person.workspace_id,
        person.email,
        { subject: `Signed by all: “${person.document}”`, text, link: { label: 'Open your copy', href } },
        ['sales', 'support'],
      )
    }
  })
})
