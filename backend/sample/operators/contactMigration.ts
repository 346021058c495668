/*
 * Fills the history of a contact import: two run records, and the contacts that those runs brought
 * in. The runs are plain rows, while the contacts are generated by one SQL statement in
 * `afterwards`. Both halves have to agree: 1200 and 450 contacts created make the 1650 of
 * `generate_series`, and the ingestion times fall within the two runs.
 */
import { sample, sampleId } from '~/backend/server/samples/sample'

/**
 * Spread first in a run, so that a run which names one of these counts itself wins over the zero.
 */
const counts = { contacts_updated: 0, contacts_failed: 0 }

/** Contacts of the old platform: one run came to its end, and the next one broke off. */
export default sample({
  rows: (start) => ({
    migration_runs: [
      {
        ...counts,
        id: sampleId('First contacts'),
        status: 'completed',
        started_at: start.at(-20, '09:00'),
        completed_at: start.at(-20, '09:20'),
        last_cursor: 1200,
        contacts_fetched: 1200,
        contacts_created: 1200,
        ranges: [[0, 1200]],
      },
      {
        ...counts,
        id: sampleId('More contacts'),
        status: 'failed',
        started_at: start.at(-6, '10:00'),
        completed_at: start.at(-6, '10:06'),
        last_cursor: 1650,
        contacts_fetched: 450,
        contacts_created: 450,
        ranges: [[1200, null]],
        error_message: 'Glimmora does not answer. Try again in a few minutes.',
      },
    ],
  }),
  async afterwards(sql, start) {
    await sql.query(
      `insert into migration_contacts (sequential_id, email, legacy_user_id, raw_data, ingested_at)
       select n, mail, 'u' || n, jsonb_build_object('id', n, 'email', mail, 'user_id', 'u' || n,
         'nickname', case n when 900 then 'Kiln, Ltd.' else first || ' ' || last end,
         'top_plan', (array['free', 'studio', 'free', 'team'])[1 + n % 4], 'locale', (array['en', 'nb', 'de', 'sv', 'en'])[1 + n % 5],
         'workspace_count', (n % 3)::text), case when n <= 1200 then $1::timestamptz else $2::timestamptz end
       from generate_series(1, 1650) n
       cross join lateral (select (array['Ada', 'Bo', 'Cleo', 'Dag', 'Edda', 'Finn', 'Gro', 'Henrik', 'Ines', 'Jon', 'Kaja'])[1 + n % 11] as first,
         (array['Aas', 'Berg', 'Dahl', 'Eide', 'Foss', 'Haug', 'Lie', 'Moen', 'Nes', 'Ruud', 'Sand', 'Vik', 'Wold'])[1 + n % 13] as last) name
       cross join lateral (select lower(first || '.' || last) || n || '@studio.example' as mail) address`,
      [start.at(-20, '09:10'), start.at(-6, '10:03')],
    )
  },
})
