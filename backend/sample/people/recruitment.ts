/*
 * Loads three jobs with their stages, the people who applied, and an offer and a scorecard for the
 * one who got furthest. Jobs, stages and candidates are linked by ids made from texts: the title
 * with ' wanted' after it, then the stage name. These texts are written out in several places and
 * have to stay the same in all of them.
 */
import { halden, sample, sampleId } from '~/backend/server/samples/sample'

/**
 * Days tell how long ago the person applied. A missing status becomes 'active' and a missing
 * reason null when the tuple is taken apart below.
 */
type Person = [name: string, stage: string, days: number, source: string, status?: string, reason?: string]

/**
 * Each key has to be a job's title plus ' wanted', because requisition_id is made from it, and
 * each stage has to be one of the four created below. The people applied after their job was
 * created: Hanna 18 days ago for one from 21 days ago, Theo 9 days ago for one from 12.
 */
const people: Record<string, Person[]> = {
  'Kiln operator wanted': [
    ['Sofie Dahl', 'Applied', 1, 'careers_page'],
    ['Emil Hansen', 'Applied', 3, 'linkedin'],
    ['Amina Yusuf', 'Screening', 6, 'referral'],
    ['Lukas Weber', 'Interview', 11, 'finn'],
    ['Hanna Lie', 'Offer', 18, 'careers_page'],
    ['Piotr Zielinski', 'Screening', 12, 'finn', 'rejected', 'No experience with gas kilns'],
  ],
  'Shop assistant wanted': [
    ['Nora Vik', 'Applied', 2, 'careers_page'],
    ['Theo Martin', 'Interview', 9, 'linkedin'],
  ],
}

/**
 * Looked up by full name. Whoever has no entry here gets null as cover letter.
 */
const letters: Record<string, string> = {
  'Hanna Lie':
    'Hello,\n\nI have fired wood kilns in Telemark for four years, and would like to learn gas. I can start in February.\n\nHanna',
  'Sofie Dahl':
    'I buy your cups, and would love to see how they are made. I worked at a bakery before, so early mornings are fine.',
  'Nora Vik': 'I live around the corner and work every weekend already.',
}

/**
 * Used whole as the ad, and its first 500 characters as the description, so the opening should
 * make sense by itself.
 */
const ad = `# Kiln operator

You load, fire and empty our two gas kilns in Oslo, and know by the colour of the flame when something is off.

## What you do

- Plan firings together with the studio
- Keep the kilns clean and safe
- Write down every firing

## What we offer

- A permanent job, 37.5 hours a week
- Five weeks of holiday and a good pension
- Lunch at a table with plates that you fired yourself`

export default sample({
  rows: (start) => {
    // Builds a job from the columns that they share. The given columns are spread last and win,
    // which is how the shop assistant's 'part_time' replaces 'full_time'.
    const job = (title: string, columns: object) => ({
      id: sampleId(`${title} wanted`),
      workspace_id: halden,
      title,
      location: 'Oslo',
      employment_type: 'full_time',
      entity_id: sampleId('Halden Ceramics AS'),
      salary_currency: 'EUR',
      positions_count: 1,
      ...columns,
    })
    // The template with a trial day stands by itself: the three jobs get the four stages listed
    // below, numbered from 1. Hanna's dates run in order: applied on day -18, scored on -8, check
    // begun on -3, offer written on -2 at 13:30 and sent at 14:00. Her 44,500 lies within the
    // job's 42,000 to 47,000 and is repeated as text in the letter, so both have to change
    // together.
    return {
      pipeline_templates: [
        {
          id: sampleId('Trial day'),
          workspace_id: halden,
          name: 'With a trial day',
          stages: ['Applied', 'Interview', 'Trial day', 'Offer'],
        },
      ],
      job_requisitions: [
        job('Kiln operator', {
          department: 'Operations',
          status: 'published',
          experience_level: 'Two years or more',
          ad_content: ad,
          description: ad.slice(0, 500),
          benefits: 'Pension, lunch, 30 % off everything that we make',
          salary_min: 42_000,
          salary_max: 47_000,
          referral_bonus: 500,
          created_at: start.at(-21, '09:00'),
        }),
        job('Shop assistant', {
          department: 'Shop',
          status: 'published',
          employment_type: 'part_time',
          ad_content:
            'You help people find the right cup, wrap it well and keep the shelves full. Weekends in Grünerløkka, two days a week.',
          salary_min: 21.5,
          salary_max: 23.5,
          salary_frequency: 'hourly',
          created_at: start.at(-12, '10:00'),
        }),
        job('Glaze technician', { department: 'Studio', status: 'draft', created_at: start.at(-2, '14:00') }),
      ],
      recruitment_pipeline_stages: ['Kiln operator', 'Shop assistant', 'Glaze technician'].flatMap((title) =>
        ['Applied', 'Screening', 'Interview', 'Offer'].map((name, index) => ({
          id: sampleId(`${title} wanted ${name}`),
          workspace_id: halden,
          requisition_id: sampleId(`${title} wanted`),
          name,
          stage_order: index + 1,
        })),
      ),
      candidates: Object.entries(people).flatMap(([wanted, all]) =>
        all.map(([name, stage, days, source, status = 'active', rejection_reason = null]) => {
          // Only the first two words are used, and a missing one becomes an empty string. The
          // email is made from the first name alone, so it would repeat for two candidates who
          // share one.
          const [first_name = '', last_name = ''] = name.split(' ')
          // The stage id joins the key and the stage, as in 'Kiln operator wanted Offer', the same
          // text from which the stage rows make theirs. The background check has no row of its
          // own: it sits in the metadata of Hanna's record, and the others get an empty object.
          return {
            id: sampleId(`Candidate ${name}`),
            workspace_id: halden,
            requisition_id: sampleId(wanted),
            stage_id: sampleId(`${wanted} ${stage}`),
            first_name,
            last_name,
            email: `${first_name.toLowerCase()}@candidates.example`,
            source,
            status,
            rejection_reason,
            cover_letter: letters[name] ?? null,
            applied_at: start.at(-days, '11:30'),
            metadata:
              name === 'Hanna Lie'
                ? {
                    background_check: {
                      id: sampleId('Check of Hanna'),
                      candidate_id: sampleId('Candidate Hanna Lie'),
                      provider: 'agency',
                      package: 'standard',
                      status: 'pending',
                      progress: 0,
                      initiated_at: start.day(-3),
                    },
                  }
                : {},
          }
        }),
      ),
      candidate_offers: [
        {
          id: sampleId('Offer for Hanna'),
          workspace_id: halden,
          created_by: sampleId('Leila Hassan'),
          candidate_id: sampleId('Candidate Hanna Lie'),
          requisition_id: sampleId('Kiln operator wanted'),
          entity_id: sampleId('Halden Ceramics AS'),
          job_title: 'Kiln operator',
          department: 'Operations',
          employment_type: 'full_time',
          salary: 44_500,
          salary_currency: 'EUR',
          start_date: start.day(40),
          expires_at: start.day(9),
          letter_html:
            '<h1>Offer of employment</h1><p>Dear Hanna,</p><p>We would love to have you at our kilns, for 44,500 € a year. You would work with Bilal and Tomas.</p><p>Leila Hassan, Halden Ceramics</p>',
          status: 'sent',
          sent_at: start.at(-2, '14:00'),
          created_at: start.at(-2, '13:30'),
        },
      ],
      interview_scorecards: [
        {
          id: sampleId('Scorecard of Hanna'),
          workspace_id: halden,
          created_by: sampleId('Samir Haddad'),
          candidate_id: sampleId('Candidate Hanna Lie'),
          template_id: 'craft',
          scores: { skill: 5, safety: 4, care: 5, teamwork: 4 },
          notes: 'Fired wood kilns for four years. Asked all the right questions about ours.',
          recommendation: 'strong_yes',
          created_at: start.at(-8, '15:00'),
        },
      ],
    }
  },
})
