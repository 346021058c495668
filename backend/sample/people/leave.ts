/*
 * Loads leave policies, public holidays and approved requests with their log entries, and a
 * certificate as a file. Once the rows are in, SQL removes the log entries that loading caused,
 * adds a pending request, and names whoever asked for it. The order of these three statements
 * matters, since the second one causes a log entry that the first would delete and the third
 * completes.
 */
import { holidayRules } from '~/packages/core/calendar/holidays/holidayRules'
import { holidaysOfYear } from '~/packages/core/calendar/holidays/holidays'
import { halden, sample, sampleId } from '~/backend/server/samples/sample'

/**
 * Used twice: as the link in Marco's request and as the name of the stored file below. Both have
 * to be the same, or the request points at nothing.
 */
const certificate = `${halden}/employees/${sampleId('Employee Marco Conti')}/certificates/${sampleId('Certificate of Marco')}.txt`

export default sample({
  rows: (start) => {
    // Holidays are loaded for this year and the next, so a sample loaded in December still has
    // those of January.
    const year = Number(start.day(0).slice(0, 4))
    const asked = { workspace_id: halden, leave_type: 'annual' }
    // Spread first in each request, so later columns win: Marco's 'sick' replaces 'annual'.
    const approved = { ...asked, status: 'approved', approved_by: sampleId('Leila Hassan') }
    // Approval is logged nine days before the leave begins unless a day is given: Jonas, away from
    // day -40, was approved on day -49. Marco passes -12, the first day of his illness, which
    // nobody could approve ahead. The request's name has to match the one in leave_requests,
    // because entity_id is built from it.
    const noted = (request: string, name: string, first: number, last: number, on = first - 9) => ({
      id: sampleId(`${request}, noted`),
      workspace_id: halden,
      event_type: 'LEAVE_APPROVED',
      entity_type: 'leave_request',
      entity_id: sampleId(request),
      employee_id: sampleId(`Employee ${name}`),
      actor_id: sampleId('Leila Hassan'),
      actor_name: 'Leila Hassan',
      metadata: { start_date: start.day(first), end_date: start.day(last) },
      created_at: start.at(on, '11:20'),
    })
    return {
      hr_audit_log: [
        noted('Freya is away', 'Freya Holm', 0, 2),
        noted('Jonas was away', 'Jonas Lind', -40, -33),
        noted('Marco was ill', 'Marco Conti', -12, -8, -12),
      ],
      leave_policies: [
        { name: 'Annual leave', leave_type: 'annual', default_days: 25, carry_over_max: 10, advance_notice_days: 14 },
        {
          name: 'Sick leave',
          leave_type: 'sick',
          default_days: 16,
          requires_medical_cert: true,
          medical_cert_after_days: 3,
        },
        { name: 'Compassionate leave', leave_type: 'compassionate', default_days: 3 },
        { name: 'Home office', leave_type: 'wfh' },
      ].map((policy) => ({ ...policy, id: sampleId(policy.name), workspace_id: halden })),
      public_holidays: [year, year + 1].flatMap((one) =>
        holidaysOfYear(holidayRules['NO'] ?? [], one).map(({ date, name }) => ({
          // With the apostrophe of older data, so that each day keeps its row.
          id: sampleId(`${name.english.replaceAll("'", '’')} ${one}`),
          workspace_id: halden,
          country_code: 'NO',
          holiday_date: date.toLocaleDateString('sv-SE'),
          name: name.english,
        })),
      ),
      leave_requests: [
        {
          ...approved,
          id: sampleId('Freya is away'),
          user_id: sampleId('Freya Holm'),
          start_date: start.day(0),
          end_date: start.day(2),
        },
        {
          ...approved,
          id: sampleId('Jonas was away'),
          user_id: sampleId('Jonas Lind'),
          start_date: start.day(-40),
          end_date: start.day(-33),
        },
        {
          ...approved,
          id: sampleId('Marco was ill'),
          user_id: sampleId('Marco Conti'),
          leave_type: 'sick',
          reason: 'Influenza',
          start_date: start.day(-12),
          end_date: start.day(-8),
          medical_cert_required: true,
          medical_cert_url: certificate,
          medical_cert_uploaded_at: start.at(-9, '10:20'),
        },
      ],
    }
  },
  // Whoever is asked reads a name, which has to be there by then.
  async afterwards(sql, start) {
    // Loading them counts as asking today, long after they were approved.
    await sql.query(
      `delete from hr_audit_log where event_type = 'LEAVE_REQUESTED' and entity_id in ($1, $2, $3)`,
      ['Freya is away', 'Jonas was away', 'Marco was ill'].map(sampleId),
    )
    // Comes after the delete, so that the log entry for this request survives it. Start and end
    // share $4, as half a day lies within a single date.
    await sql.query(
      `insert into leave_requests (id, workspace_id, user_id, leave_type, half_day, half_day_period, start_date, end_date, status)
       values ($1, $2, $3, 'annual', true, 'afternoon', $4, $4, 'pending')`,
      [sampleId('Half a day for Bilal'), halden, sampleId('Bilal Khan'), start.day(4)],
    )
    // Takes the person who asked from the request and the name from their profile. Entries that
    // already have an actor are left alone.
    await sql.query(
      `update hr_audit_log l set actor_id = r.user_id, actor_name = p.display_name from leave_requests r join profiles p using (user_id)
       where l.event_type = 'LEAVE_REQUESTED' and l.entity_id = r.id and l.actor_id is null`,
    )
  },
  // The file is stored under Marco's user id, the same one that his sick leave carries.
  files: () => [
    {
      bucket: 'hr-documents',
      name: certificate,
      type: 'text/plain',
      content: 'Torshov medical centre\n\nMarco Conti is unable to work for five days.',
      by: sampleId('Marco Conti'),
    },
  ],
})
