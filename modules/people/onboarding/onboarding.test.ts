/*
 * Checks the onboarding rules in two ways. Some tests call plain functions with small made-up
 * data: quiz sizes, closed pages, statistics, merging and parsing. The others make a new team and
 * act through the clients of its members, so that what a role may do is tested with the rules of
 * the database itself. Those tests build on their own earlier steps, so the order of calls within
 * them matters.
 */
import { expect, it } from 'vitest'
import { callFunction, newTeam, runJobs } from '~/tools/testPeople'
import { changedUpon } from './editing/journeyForm'
import { onboardingStats } from './onboarding'
import { closedAfter, isWhole, newStep, parseQuestions, storedStep, type EditedStep } from './steps'
import { appQuestions, buildJourney, quizSize, type App } from './templates'

/**
 * An app made from its id alone: crm gets the name CRM and the address /crm.
 */
const app = (id: string): App => ({ id, name: id.toUpperCase(), description: `What ${id} does`, href: `/${id}` })
const all = ['crm', 'hr', 'chat', 'mail', 'sign'].map(app)

// Two for each app, held between 5 and 20: one app would give 2 and gets 5, four give 8, fifteen
// would give 30 and get 20. The set drops repeated options, so a size of 4 means four different
// ones.
it('asks two questions for each app, at least five and at most twenty', () => {
  expect([1, 4, 15].map(quizSize)).toEqual([5, 8, 20])
  const questions = appQuestions(all.slice(0, 1), all)
  expect(questions).toHaveLength(5)
  for (const { options } of questions) expect(new Set(options).size).toBe(4)
  expect(buildJourney('product_training', 'Kiln', all, all).steps.at(-1)?.step_type).toBe('complete_quiz')
})

// The count is of closed pages directly after each step. After the first come /finance and
// /payroll, both closed, and then /chat, which is open: 2. After /chat only the closed /finance is
// left: 1. Nothing follows the last: 0.
it('leads past pages that stay closed to a newcomer, up to the next step that is for them', () => {
  const steps = ['', '/finance', '/payroll', '/chat', '/finance'].map((href) => ({ config: href ? { href } : {} }))
  const passed = steps.map((step) => closedAfter(steps, step, (page) => page === '/chat').length)
  expect(passed).toEqual([2, 1, 0, 1, 0])
})

it('counts who began in ninety days or is still to come', () => {
  const person = (id: string, start_date: string) => ({
    id,
    legal_name: id,
    department: null,
    start_date,
    employment_status: 'active',
  })
  // Seen from 2027-02-13, the first began 43 days ago and the second begins in 7 days, so both
  // count as new. The third began 135 days ago, beyond the ninety.
  const people = [person('new', '2027-01-01'), person('next', '2027-02-20'), person('old', '2026-10-01')]
  // One of three tasks done is 33 percent, and the person without tasks has 0. Their mean of 16.5
  // rounds to 17. One of the two has a buddy, hence 50.
  const tasks = [true, false, false].map((is_completed) => ({ employee_id: 'new', is_completed }))
  const stats = onboardingStats(people, tasks, [{ new_hire_id: 'new' }], '2027-02-13')
  expect(stats.hires.map(({ id }) => id)).toEqual(['new', 'next'])
  expect(stats).toMatchObject({ buddyAssignmentRate: 50, avgCompletionRate: 17 })
  // The trend counts all active people by the month they start, so the one from October appears
  // here though no longer among the new hires.
  expect(stats.hireTrend.map(({ month, hires }) => `${month} ${hires}`)).toEqual([
    '2026-09 0',
    '2026-10 1',
    '2026-11 0',
    '2026-12 0',
    '2027-01 1',
    '2027-02 1',
  ])
})

it('leads a new colleague to the end of a journey, whose test only right answers pass', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('hr_admin', 'viewer')
  const { hr_admin: hr, viewer: self } = people
  const id = crypto.randomUUID()
  const questions = [{ question: 'Hot?', options: ['Yes', 'No'], answer: 0 }]
  const steps = [
    { step_type: 'welcome', title: 'Hi' },
    { step_type: 'complete_quiz', title: 'Test' },
  ]
  const journey = { p_workspace_id: workspace_id, p_id: id, p_journey: { name: 'Start' }, p_questions: questions }
  // Steps without a name are refused, and no empty journey stays behind.
  const broken = await hr.client.rpc('create_journey', { ...journey, p_steps: [{ step_type: 'welcome' }] })
  // The welcome step has no title. The empty list afterwards shows that the journey was not stored
  // without its steps.
  expect(broken.error).not.toBeNull()
  expect((await hr.client.from('onboarding_journeys').select()).data).toEqual([])
  await hr.client.rpc('create_journey', { ...journey, p_steps: steps }).throwOnError()
  // Nothing here assigns the journey. An employee with the viewer's email is enough for that
  // viewer to find it as not_started.
  await hr.client
    .from('employees')
    .insert({ workspace_id, legal_name: 'Siv', email: self.email, employment_status: 'active' })
    .throwOnError()
  // Asks the database anew on each call and gives undefined where there is no row.
  const state = async () => (await self.client.from('employee_onboarding').select('status')).data?.[0]?.status
  expect(await state()).toBe('not_started')
  const { data } = await self.client.from('onboarding_steps').select('id').order('sort_order').throwOnError()
  const [first, test] = data.map((step) => step.id) as [string, string]
  // The quiz step is reported as done as well, yet the journey stays in_progress: only a passed
  // quiz ends it.
  for (const p_step_id of [first, test])
    await self.client.rpc('record_step', { p_step_id, p_is_done: true }).throwOnError()
  expect(await state()).toBe('in_progress')
  // The viewer gets an empty list of quizzes, and the started test must not carry the word answer
  // anywhere, so the solution is not handed out with the questions.
  expect((await self.client.from('training_quizzes').select()).data).toEqual([])
  const started = await callFunction(self.client, 'training-quiz', { action: 'start', stepId: test })
  expect(JSON.stringify(started)).not.toContain('answer')
  // Option 0 is Yes, the right one. So 1 scores 0 and 0 scores 100, and the failed try does not
  // stand in the way of the next.
  const finish = (option: number) =>
    callFunction(self.client, 'training-quiz', { action: 'finish', stepId: test, answers: { 0: option } })
  expect(await finish(1)).toMatchObject({ score: 0, passed: false })
  expect(await finish(0)).toMatchObject({ score: 100, passed: true })
  expect(await state()).toBe('completed')
})

it('shows the company’s own video to whoever sees its step, for as long as that shows it', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('hr_admin', 'viewer')
  const { hr_admin: hr, viewer: colleague } = people
  const id = crypto.randomUUID()
  await hr.client
    .rpc('create_journey', { p_workspace_id: workspace_id, p_id: id, p_journey: { name: 'Start' }, p_steps: [] })
    .throwOnError()
  const step = { ...newStep(), step_type: 'watch_video', title: 'Our shop' }
  // The path holds the workspace, the table, the id of the step and a random name. The id has to
  // be that of the step saved below.
  const video_url = `${workspace_id}/onboarding_steps/${step.id}/${crypto.randomUUID()}`
  const films = ({ client }: typeof hr) => client.storage.from('journey-videos')
  const film = new Blob(['film'], { type: 'video/mp4' })
  // The colleague tries first, while the path is still free, so the refusal cannot come from a
  // file that is already there.
  expect((await films(colleague).upload(video_url, film)).error).not.toBeNull()
  expect((await films(hr).upload(video_url, film)).error).toBeNull()
  // The job for removing files runs after each save, so the checks below see what is left once it
  // is done.
  const save = async (...steps: EditedStep[]) => {
    const journey = { name: 'Start', auto_assign: true }
    await hr.client.rpc('save_journey', { p_id: id, p_journey: journey, p_steps: steps.map(storedStep) }).throwOnError()
    await runJobs('remove-files')
  }
  const mayWatch = async (person: typeof hr) => !(await films(person).download(video_url)).error
  await save({ ...step, video_url })
  expect(await mayWatch(colleague)).toBe(true)
  // The step now points elsewhere. Even the person who uploaded the film can no longer fetch it.
  await save({ ...step, video_url: 'https://films.example/shop.mp4' })
  expect(await mayWatch(hr)).toBe(false)
})

it('gives a journey for everybody to those, too, who began shortly before it was written', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('hr_admin')
  const { client } = people.hr_admin
  const hired = (legal_name: string, start_date: string) => ({
    workspace_id,
    legal_name,
    start_date,
    employment_status: 'active',
  })
  // The date is the UTC day. One person starts today and one began in 2020, and both exist before
  // the journey does.
  const today = new Date().toISOString().slice(0, 10)
  await client
    .from('employees')
    .insert([hired('Siv', today), hired('Odd', '2020-01-01')])
    .throwOnError()
  const journey = { p_workspace_id: workspace_id, p_id: crypto.randomUUID(), p_journey: { name: 'First week' } }
  await client.rpc('create_journey', { ...journey, p_steps: [{ step_type: 'welcome', title: 'Hi' }] }).throwOnError()
  // The whole list is compared, so the test also fails if the person from 2020 gets the journey.
  const { data } = await client.from('employee_onboarding').select('employee:employees(legal_name)').throwOnError()
  expect(data).toEqual([{ employee: { legal_name: 'Siv' } }])
})

it('saves what somebody has changed in a journey upon what colleagues have changed meanwhile', () => {
  // The given id replaces the one from newStep, so that steps made in separate calls can be
  // compared.
  const step = (id: string, more = {}) => ({ ...newStep(), id, title: id, ...more })
  const journey = (...steps: EditedStep[]) => ({
    name: 'Start',
    description: '',
    estimated_duration_hours: null,
    auto_assign: false,
    steps,
  })
  const first = journey(step('a'), step('b'), step('c'), step('d'))
  const theirs = { ...journey(step('a', { text: 'Hi' }), step('film'), step('b'), step('d')), name: 'First week' }
  const mine = { ...journey(step('a', { title: 'Hello' }), step('d'), step('c'), step('tour')), auto_assign: true }
  // Both changes to a survive, a step removed by either side is gone, and steps added by either
  // side stay.
  expect(changedUpon(theirs, mine, first)).toEqual({
    ...theirs,
    auto_assign: true,
    steps: [step('a', { title: 'Hello', text: 'Hi' }), step('film'), step('d'), step('tour')],
  })
  // If only one side changed something, the outcome is exactly that side.
  expect(changedUpon(theirs, first, first)).toEqual(theirs)
  expect(changedUpon(first, mine, first)).toEqual(mine)
})

// An empty line parts the questions, a star marks the right option and a dash the others. The
// second question has a single option and no star, so it is not whole.
it('reads the questions of a test as they are typed', () => {
  const [first, second] = parseQuestions('Hot?\n* Yes\n- No\n\nWho?\n- You')
  expect(first).toEqual({ question: 'Hot?', options: ['Yes', 'No'], answer: 0 })
  expect([first, second].map((one) => one && isWhole(one))).toEqual([true, false])
})

it('ends a step that is to be signed by a signature, and keeps the words as they stood and how much was seen', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('hr_admin', 'viewer')
  const { hr_admin: hr, viewer: self } = people
  const id = crypto.randomUUID()
  const about = { name: 'Start', auto_assign: true }
  await hr.client
    .rpc('create_journey', { p_workspace_id: workspace_id, p_id: id, p_journey: about, p_steps: [] })
    .throwOnError()
  const rules = { ...newStep(), step_type: 'sign_document', title: 'Rules', text: 'I close the kiln.' }
  // The id of the step stays the same and only the text differs, so a later save rewrites the very
  // step that was signed.
  const save = (text: string) => ({ p_id: id, p_journey: about, p_steps: [storedStep({ ...rules, text })] })
  await hr.client.rpc('save_journey', save(rules.text)).throwOnError()
  expect((await self.client.rpc('save_journey', save('Nothing'))).error).not.toBeNull()
  const person = { workspace_id, legal_name: 'Siv', email: self.email, employment_status: 'active' }
  await hr.client.from('employees').insert(person).throwOnError()
  // Without a signature the field is undefined, and the step cannot be ended.
  const sign = (p_signature?: string) =>
    self.client.rpc('record_step', { p_step_id: rules.id, p_is_done: true, p_signature })
  expect((await sign()).error).not.toBeNull()
  expect((await sign('data:image/png;base64,AAAA')).error).toBeNull()
  // The text changes after the signing, but the signature must still hold the words that were
  // signed.
  await hr.client.rpc('save_journey', save('I open it.')).throwOnError()
  // The highest valid share is kept: 20 does not lower 40, and 300 is neither stored nor cut down
  // to 100.
  for (const p_seen of [0, 40, 20, 300]) {
    await self.client.rpc('record_step', { p_step_id: rules.id, p_seen }).throwOnError()
  }
  const { data } = await hr.client.from('employee_onboarding_progress').select('signature, seen').single()
  expect(data).toMatchObject({ signature: { title: 'Rules', text: 'I close the kiln.' }, seen: 40 })
})
