import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'
import { textsIn } from '~/backend/server/texts/textsIn'
import { tagOf } from '~/packages/core/languages/formats'
import { languageFor } from '~/packages/core/languages/languageFor'
import { periodName } from '~/packages/core/payroll/periodName'

type Run = { pay_period_start: string; pay_period_end: string; locale: string | null }

/** A paid run enters the books. Where a rate of exchange is missing, the run says so, and this comes back with the next rate. */
export default job(v.object({ pay_run_id: v.string() }), ({ pay_run_id }, { finish }) =>
  finish(async (sql) => {
    const [run] = await sql.query<Run>(
      `select r.pay_period_start::text, r.pay_period_end::text, p.locale
       from pay_runs r left join profiles p on p.user_id = r.processed_by where r.id = $1`,
      [pay_run_id],
    )
    if (!run) return
    const name = textsIn(run.locale)('audit:record.pay_run', 'Pay run')
    const words = `${name} ${periodName(run, tagOf(languageFor(run.locale)))}`
    await sql.query('select internal.post_pay_run($1, $2)', [pay_run_id, words])
  }),
)
