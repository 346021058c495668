import { expect, it } from 'vitest'
import { daysOfGrid } from './calendar/months'
import { entriesOfPosts } from './calendar/entries'
import { findCountry, haveWishesChanged, noWishes } from './creator'
import { buildGrowthPlan } from './me/growthPlan'
import { ideaText, postToRecord, scriptParts } from './posts'
import { getNextStreakBadge, streakToday } from './progress/progress'

it.each([
  ['[Smile] Hello [pause', ['*[Smile]', ' Hello [pause']],
  ['["One [Nod]","Two"]', ['One ', '*[Nod]', '\n\nTwo']],
  [String.raw`One\nTwo`, ['One\nTwo']],
])('parts the script %j into words and cues', (script, parts) => {
  expect(scriptParts(script).map(({ words, isCue }) => (isCue ? `*${words}` : words))).toEqual(parts)
})

const [filmed, carousel, idea, plan, script, planToday] = [
  { cloud_video_url: 'me/post/video.mp4', script_content: 'Hello' },
  { content_type: 'carousel' },
  { script_content: 'Written by AI' },
  { scheduled_date: '2027-01-09' },
  { script_content: 'My own words' },
  { record_by_date: '2027-01-02' },
].map((post) => ({
  content_type: 'video',
  cloud_video_url: null,
  script_content: null,
  record_by_date: null,
  scheduled_date: null,
  ...post,
}))

it.each([
  ['what is planned for today', [script, planToday], [idea], planToday],
  ['the own script before an idea of the day', [filmed, plan, script], [idea], script],
  ['an idea of the day before a plan without words', [plan], [carousel, idea], idea],
  ['the plan on a day without ideas', [filmed, plan], [filmed], plan],
  ['another post where there is no video', [filmed], [filmed, carousel], carousel],
  ['nothing that has a film', [filmed], [filmed], undefined],
])('records %s', (_, own, ideas, post) => {
  expect(
    postToRecord(
      own.map((one) => one!),
      ideas.map((one) => one!),
      '2027-01-02',
    ),
  ).toBe(post)
})

it('puts headline and notes to the AI, and leaves out what is empty', () => {
  expect(ideaText(' Kiln ', ' at dawn ')).toBe('Kiln\n\nNotes: at dawn')
  expect([ideaText('Kiln', ' '), ideaText('', 'at dawn')]).toEqual(['Kiln', 'at dawn'])
})

it.each([
  ['Papua New Guinea (Independent State)', 'PG'],
  ['guinea', 'GN'],
  ['Kingdom of Norway', 'NO'],
  ['Atlantis', 'Atlantis'],
])('finds the country that a service calls %s', (name, code) => {
  const countries = [
    { value: 'GN', label: 'Guinea' },
    { value: 'NO', label: 'Norway' },
    { value: 'PG', label: 'Papua New Guinea' },
  ]
  expect(findCountry(name, countries)).toBe(code)
})

it('takes another town for a change of wishes, but not another order of goals', () => {
  const wishes = { ...noWishes, goals: ['sales', 'audience'], city: 'Oslo' }
  expect(haveWishesChanged(wishes, { ...wishes, goals: ['audience', 'sales'], location_scope: 'world' })).toBe(false)
  expect(haveWishesChanged(wishes, { ...wishes, city: 'Bergen' })).toBe(true)
})

it('changes the plan on Thursday, and adds the town to the hashtags of this plan alone', () => {
  const focusOn = (day: string) => buildGrowthPlan(noWishes, Date.parse(day)).weeklyFocus
  expect(focusOn('2026-12-23T23:00:00Z')).toBe(focusOn('2026-12-17T00:00:00Z'))
  expect(focusOn('2026-12-24T00:00:00Z')).not.toBe(focusOn('2026-12-23T23:00:00Z'))
  expect(buildGrowthPlan({ ...noWishes, city: 'New York' }).industryTips.hashtags).toContain('#NewYork')
  expect(buildGrowthPlan(noWishes).industryTips.hashtags).not.toContain('#NewYork')
})

it('shows a post on both of its days, and no old idea that nobody used', () => {
  const post = { id: 'a', headline: 'Kiln', content_type: 'video', why_it_matters: null, source_type: 'user' }
  const posts = [
    { ...post, status: 'pending', is_proposal: false, scheduled_date: '2026-12-04', record_by_date: '2026-12-02' },
    { ...post, status: 'pending', is_proposal: true, scheduled_date: '2026-12-01', record_by_date: null },
  ]
  const days = entriesOfPosts(posts, '2026-12-03').map(({ date, isRecording }) => [date, isRecording === true])
  expect(days).toEqual([
    ['2026-12-04', false],
    ['2026-12-02', true],
  ])
})

it('draws whole weeks around a month', () => {
  const monday = (day: string) => {
    const date = new Date(`${day}T12:00:00Z`)
    date.setUTCDate(date.getUTCDate() - ((date.getUTCDay() + 6) % 7))
    return date.toISOString().slice(0, 10)
  }
  const days = daysOfGrid('2026-02-14', monday)
  expect([days[0], days.at(-1), days.length]).toEqual(['2026-01-26', '2026-03-01', 35])
})

it('ends a row of days after one without anything', () => {
  const streak = { current_streak: 6, last_active_on: '2026-12-02' }
  expect([
    streakToday(streak, '2026-12-02'),
    streakToday(streak, '2026-12-03'),
    streakToday(null, '2026-12-03'),
  ]).toEqual([6, 0, 0])
})

it('names no badge as the next that somebody has', () => {
  expect(getNextStreakBadge(6, ['streak_3'])?.id).toBe('streak_7')
  expect(getNextStreakBadge(6, ['streak_3', 'streak_7'])?.id).toBe('streak_30')
})
