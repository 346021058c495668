import { repeatedJob } from '~/backend/server/jobs/job'

/** Closes envelopes that were not signed in time. Proposals have an end of their own. */
export default repeatedJob(60, ({ finish }) =>
  finish((sql) =>
    sql.query(
      `with ended as (
         update inkvalor_envelopes set status = 'expired'
         where status = 'sent' and expires_at < now() and is_bulk_send is not true and metadata ->> 'source_type' is distinct from 'proposal'
         returning id, name)
       select internal.tell_sender(id, internal.note_envelope(id, 'expired'), 'Not signed in time: ' || name) from ended`,
    ),
  ),
)
