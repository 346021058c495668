import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'

const wish = v.object({
  workspace_id: v.string(),
  is_first: v.optional(v.boolean(), false),
  /** Only these, who were added just now. */
  contacts: v.optional(v.array(v.string())),
})

/** Writes on which day something last happened with each contact. After the first time it reads what is new of late. */
export default job(wish, ({ workspace_id, is_first, contacts }, { finish }) =>
  finish((sql) =>
    contacts
      ? sql.query('select internal.keep_earlier_activity($1)', [contacts])
      : sql.query(`select internal.keep_last_activity($1, now() - $2::interval)`, [
          workspace_id,
          is_first ? '100 years' : '2 days',
        ]),
  ),
)
