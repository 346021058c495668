import { noteUses } from '~/backend/functions/files/uses/noteUses'
import { repeatedJob } from '~/backend/server/jobs/job'

const begin = '00000000-0000-0000-0000-000000000000'

/** Thirty days after something was deleted nobody can bring it back any more. */
export default repeatedJob(24 * 60, async (call) => {
  const { asService } = call
  await noteUses(call)
  const bins = await asService((sql) =>
    sql.query<{ source: string }>('select source from internal.bins order by source'),
  )
  for (const { source } of bins) {
    let last: string | null = begin
    // Some at a time, so that others are served in between.
    while (last) {
      const after: string = last
      const [row] = await asService((sql) =>
        sql.query<{ last: string | null }>('select internal.empty_bin($1, $2) as last', [source, after]),
      )
      last = row?.last ?? null
    }
  }
})
