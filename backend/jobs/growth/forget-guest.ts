import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'

/** Once a booking is over or called off, it no longer names a guest who has been deleted. */
export default job(v.object({ id: v.string() }), ({ id }, { finish }) =>
  finish((sql) => sql.query('select internal.forget_guest_of($1)', [id])),
)
