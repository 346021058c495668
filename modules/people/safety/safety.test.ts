/*
 * Checks the rules of the safety module in two ways. The first tests call the plain functions for
 * scoring, checklists, due dates and sites with fixed input. The later ones create a team in a
 * backend and act as its members, to prove what the database itself enforces: numbering, who sees
 * what, planned inspections and renewed courses. Those run the planning job twice in a row, so
 * that work done double would show.
 */
import { expect, it } from 'vitest'
import { backendItself, newTeam, runJobs } from '~/tools/testPeople'
import { answerOf, fromLocation, isLate, parseChecklist, resultOf, writeChecklist } from './safety'

/**
 * Answers with the wanted number of right and wrong ones. The ids differ by letter and index, so
 * none occurs twice.
 */
const answers = (right: number, wrong: number) => [
  ...Array.from({ length: right }, (_, index) => answerOf(`y${index}`, 'yes')),
  ...Array.from({ length: wrong }, (_, index) => answerOf(`n${index}`, 'no')),
]
const template = (pass_threshold: number, scoring_enabled = true) => ({ scoring_enabled, pass_threshold })

// Seven of nine is 77.8 %, rounded to 78. That fails a mark of 80 and passes one of 75, and a mark
// of 0 counts as the usual 80. With scoring off there is a score but no verdict. If nothing
// applies there is no score, and the inspection is not passed.
it.each([
  [answers(7, 2), template(80), { score: 78, max_score: 9, passed: false }],
  [answers(7, 2), template(0), { score: 78, max_score: 9, passed: false }],
  [answers(7, 2), template(75), { score: 78, max_score: 9, passed: true }],
  [answers(7, 2), template(80, false), { score: 78, max_score: 9, passed: null }],
  [[answerOf('a', 'na')], template(80), { score: null, max_score: null, passed: false }],
])('works out an inspection', (given, how, result) => {
  expect(resultOf(given, how)).toEqual(result)
})

it('reads a checklist as it is typed', () => {
  // Covers a question before the first heading, which lands in a section without a title, both
  // list markers, a blank line, and a heading with no questions, which is dropped.
  const sections = parseChecklist('Is it clean?\n\n## Kilns\n- Closed?\n* Cold?\n## Empty')
  expect(sections.map(({ title, questions }) => [title, ...questions.map(({ text }) => text)])).toEqual([
    ['', 'Is it clean?'],
    ['Kilns', 'Closed?', 'Cold?'],
  ])
})

it('keeps what a question is called by when a checklist is edited', () => {
  const former = parseChecklist('## Kilns\nClosed?\nCold?')
  // Adds a question and swaps the two old ones, so ids matched by position instead of by wording
  // would fail here.
  const edited = parseChecklist('Dry?\n## Kilns\nCold?\nClosed?', former)
  const ids = new Map(edited.flatMap(({ questions }) => questions.map(({ id, text }) => [text, id])))
  expect(former[0]?.questions.map(({ text }) => ids.get(text))).toEqual(former[0]?.questions.map(({ id }) => id))
  // Writing a checklist out and reading it back against itself must change nothing, ids included.
  expect(parseChecklist(writeChecklist(edited), edited)).toEqual(edited)
})

it('is late from the morning of the day on', () => {
  const now = new Date('2027-01-10T08:00:00Z')
  const late = (due_date: string | null, status = 'open') => isLate({ status, due_date }, now)
  // Due today is late at eight in the morning, as the day began at midnight UTC. Due tomorrow,
  // without a date, or already done is not.
  expect([late('2027-01-10'), late('2027-01-11'), late(null), late('2027-01-01', 'done')]).toEqual([
    true,
    false,
    false,
    false,
  ])
})

it('keeps what was chosen for a site when a place of work fills in the rest', () => {
  // The city is filled in and the type is not "office", so both must survive. The empty fields may
  // be taken from the place of work.
  const form = { site_type: 'retail', address: '', city: 'Bergen', state: '', country: '', entity_id: 'one' }
  const place = {
    entity_id: null,
    location_type: 'warehouse',
    country_code: 'NO',
    address: { line1: 'Kai 1', city: 'Oslo' },
  }
  // The country comes from the country code because the address names none, and the entity stays
  // as the place has none. No site_type is returned, so the form keeps "retail".
  expect(fromLocation(form, place)).toEqual({
    address: 'Kai 1',
    city: 'Bergen',
    state: '',
    country: 'NO',
    entity_id: 'one',
  })
  // "office" counts as not chosen yet, so here the type of the place replaces it.
  expect(fromLocation({ ...form, site_type: 'office' }, place)).toMatchObject({ site_type: 'warehouse' })
})

it('numbers incidents, shows them to few, and begins inspections on their day', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('hr_admin', 'viewer', 'editor')
  const { hr_admin: hr, viewer: self, editor: colleague } = people
  const report = (title: string) =>
    self.client
      .from('plotvex_incidents')
      .insert({ workspace_id, title, reported_by: self.userId, injuries_count: 1 })
      .select('incident_number')
      .single()
  // Both reports are sent at the same time, so numbers handed out twice would come to light.
  // Either may be first, hence the sorting.
  const numbers = await Promise.all(['Burn', 'Cut'].map(report))
  expect(numbers.map(({ data }) => data?.incident_number).toSorted()).toEqual(['INC-0001', 'INC-0002'])
  const seen = async (one: typeof hr) => (await one.client.from('plotvex_incidents').select('id')).data?.length
  // The HR admin sees both incidents and the reporter their own two, while a colleague sees none.
  expect([await seen(hr), await seen(self), await seen(colleague)]).toEqual([2, 2, 0])
  const [site_id, template_id] = [crypto.randomUUID(), crypto.randomUUID()]
  await hr.client.from('plotvex_sites').insert({ id: site_id, workspace_id, name: 'Hall' }).throwOnError()
  await hr.client
    .from('plotvex_inspection_templates')
    .insert({ id: template_id, workspace_id, name: 'Fire' })
    .throwOnError()
  const today = new Date().toISOString().slice(0, 10)
  const plan = { workspace_id, site_id, template_id, name: 'Hall, fire', assigned_to: self.userId, next_due: today }
  await hr.client.from('plotvex_schedules').insert(plan).throwOnError()
  // Long overdue and planned for the 31st, though it stands on the 28th of February, the last day
  // of that month.
  const atEndOfMonth = {
    ...plan,
    name: 'Hall, doors',
    assigned_to: colleague.userId,
    next_due: '2025-02-28',
    month_day: 31,
  }
  await hr.client.from('plotvex_schedules').insert(atEndOfMonth).throwOnError()
  // The second run must not create another inspection for the same day.
  for (const _ of [1, 2]) await runJobs('plan-inspections')
  expect((await self.client.from('plotvex_inspections').select('title')).data).toEqual([{ title: 'Hall, fire' }])
  const { data } = await hr.client.from('plotvex_schedules').select('name, next_due').order('name').throwOnError()
  // Even the schedule from 2025 has to land after today, not just one period further. Dates
  // written year first compare correctly as strings.
  expect(data.every(({ next_due }) => next_due > today)).toBe(true)
  // Sorted by name, "Hall, doors" comes first. If the day after its due date is the first of a
  // month, the due date is a month's last day, also in months without a 31st.
  const dayAfter = new Date(Date.parse(data[0]!.next_due) + 24 * 3600_000)
  expect(dayAfter.getUTCDate()).toBe(1)
  const doors = () => hr.client.from('plotvex_schedules')
  await doors().update({ next_due: '2025-03-05' }).eq('name', 'Hall, doors').throwOnError()
  await runJobs('plan-inspections')
  const { data: moved } = await doors().select('next_due').eq('name', 'Hall, doors').single().throwOnError()
  // A due date moved by hand to the 5th sets the day from then on, in place of the 31st.
  expect(moved.next_due).toMatch(/-05$/)
})

it('keeps what was found and reported, and shows photos to those who see the record', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('hr_admin', 'viewer', 'editor')
  const { hr_admin: hr, viewer: self, editor: colleague } = people
  const [inspection, incident] = [crypto.randomUUID(), crypto.randomUUID()]
  const row = { id: inspection, workspace_id, title: 'Hall', conducted_by: self.userId }
  await self.client.from('plotvex_inspections').insert(row).throwOnError()
  const submit = (changes: object) => self.client.from('plotvex_inspections').update(changes).eq('id', inspection)
  expect((await submit({ status: 'completed', score: 50, passed: false })).error).toBeNull()
  // Once completed, the result is fixed: even the person who conducted the inspection cannot
  // improve the score.
  expect((await submit({ score: 100, passed: true })).error).not.toBeNull()

  // The path names workspace, table and record. The photo is uploaded before the incident exists,
  // under the id the incident will get.
  const path = `${workspace_id}/plotvex_incidents/${incident}/${crypto.randomUUID()}`
  const photo = new Blob([new Uint8Array([255, 216, 255])], { type: 'image/jpeg' })
  expect((await self.client.storage.from('safety-photos').upload(path, photo)).error).toBeNull()
  const report = { id: incident, workspace_id, title: 'Burn', reported_by: self.userId, photos: [path] }
  const numbered = { ...report, incident_number: 'INC-99999999999' }
  const { data } = await self.client.from('plotvex_incidents').insert(numbered).select('incident_number').single()
  // The number sent along is ignored and the next free one is given.
  expect(data?.incident_number).toBe('INC-0001')
  const reads = async ({ client }: typeof hr) => !(await client.storage.from('safety-photos').download(path)).error
  // The photo follows its incident: those who may see the record can download it, and the
  // colleague cannot.
  expect([await reads(hr), await reads(self), await reads(colleague)]).toEqual([true, true, false])
})

it('gives a course again before it lapses', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('hr_admin', 'viewer')
  const { hr_admin: hr, viewer: self } = people
  const course = {
    id: crypto.randomUUID(),
    workspace_id,
    name: 'Fire',
    requires_renewal: true,
    renewal_period_days: 20,
  }
  await hr.client.from('plotvex_training_courses').insert(course).throwOnError()
  // Done 15 days ago with a renewal after 20, so the course lapses in five days and is due to be
  // given again.
  const done = new Date(Date.now() - 15 * 86_400_000).toISOString()
  const given = { workspace_id, course_id: course.id, user_id: self.userId, status: 'completed', completed_at: done }
  await backendItself().from('plotvex_training_assignments').insert(given).throwOnError()
  for (const _ of [1, 2]) await runJobs('plan-inspections')
  const { data } = await self.client.from('plotvex_training_assignments').select('status').order('created_at')
  // The completed assignment stays as it was and one new one joins it, although the job ran twice.
  expect(data).toEqual([{ status: 'completed' }, { status: 'assigned' }])
  // It asks until the course is done.
  const news = async () =>
    (await self.client.from('notifications').select('message, is_read').eq('type', 'safety_course')).data
  expect(await news()).toEqual([{ message: 'Take "Fire".', is_read: false }])
  const assigned = self.client.from('plotvex_training_assignments').update({ status: 'completed' })
  await assigned.eq('status', 'assigned').throwOnError()
  // Completing the new assignment marks the notification as read, without a second message.
  expect(await news()).toEqual([{ message: 'Take "Fire".', is_read: true }])
})
