import * as v from 'valibot'
import { certificateOf, signedPaper } from '~/backend/functions/legal/signing/finishedPapers'
import { grantingCompany } from '~/backend/functions/legal/signing/signingLook'
import { signingLink } from '~/backend/functions/legal/signing/signingLink'
import { greeting } from '~/packages/core/documents/buildInvoiceEmailMessage'
import { job } from '~/backend/server/jobs/job'
import { letterTo } from '~/backend/server/mail/letterTo'
import { sendToCustomer } from '~/backend/server/mail/sendToCustomer'

type Person = {
  id: string
  name: string
  email: string
  document: string
  workspace_id: string
  workspace: string
  sender: string
  entityId: string | null
  chosen: string | null
}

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
      `select s.id, s.name, s.email, e.name as document, e.workspace_id,
         coalesce(nullif(c.legal_name, ''), c.entity_name, nullif(w.settings ->> 'branding_company_name', ''), w.name) as workspace,
         c.id as "entityId", e.created_by as sender, e.language as chosen
       from inkvalor_envelope_signers s join inkvalor_envelopes e on e.id = s.envelope_id join workspaces w on w.id = e.workspace_id
         left join equity_entities c on c.id = ${grantingCompany}
       where e.id = $1 and s.email is not null order by s.created_at, s.id`,
      [id],
    )
    for (const person of people) {
      // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
      const href = await signingLink(sql, backend, person)
      // oxlint-disable-next-line no-await-in-loop
      const { t } = await letterTo(sql, person.workspace_id, person.email, person)
      const { document } = person
      const done = t('letters:signing.done', 'All have signed “{{document}}”. You can open your copy here:', {
        document,
      })
      const text = [greeting(t, person.name), done, href, person.workspace].join('\n\n')
      // oxlint-disable-next-line no-await-in-loop
      await sendToCustomer(
        sql,
        person.workspace_id,
        person.email,
        {
          subject: t('letters:signing.doneSubject', 'Signed by all: “{{document}}”', { document }),
          text,
          link: { label: t('letters:signing.openCopy', 'Open your copy'), href },
          writer: person.sender,
          entityId: person.entityId,
        },
        ['sales', 'support'],
      )
    }
  })
})
