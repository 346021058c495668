import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

const atATime = 100
const late = `status = 'sent' and expires_at < now() and is_bulk_send is not true and metadata ->> 'source_type' is distinct from 'proposal'`
const end = `
  with ended as (
    update inkvalor_envelopes set status = 'expired'
    where id in (select id from inkvalor_envelopes where workspace_id = $1 and ${late} limit ${atATime}) returning id, name)
  select internal.tell_sender(id, internal.note_envelope(id, 'expired'), 'Not signed in time: ' || name) from ended`

/** Closes envelopes that were not signed in time. Proposals have an end of their own. */
export default repeatedJob(60, (call) =>
  forEachCompany(
    call,
    `select distinct workspace_id as id from inkvalor_envelopes where ${late}`,
    async (sql, id) => (await sql.query(end, [id])).length === atATime,
  ),
)
