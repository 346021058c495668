import { textsIn } from '~/backend/server/texts/textsIn'
import { tagOf } from '~/packages/core/languages/formats'
import { languageFor } from '~/packages/core/languages/languageFor'
import { text, type Text } from '~/packages/core/text'
import type { Creator } from './patterns'
import { holidaysAhead } from './holidaysAhead'

export type TrendItem = {
  type: 'news' | 'trend' | 'holiday'
  title: string
  description: string
  contentAngle: string
}

type Subject = [title: Text, description: Text, angle: Text]

/** What people talk about in a quarter of the year, from winter on, by the northern seasons. */
const subjects: Subject[][] = [
  [
    [
      text('glinto:coach.winter1', 'New beginnings'),
      text('glinto:coach.winter1Text', 'People plan the year and look for small steps'),
      text('glinto:coach.winter1Angle', 'Show the first step of something you do well'),
    ],
    [
      text('glinto:coach.winter2', 'Warm light'),
      text('glinto:coach.winter2Text', 'Days are short and people stay in'),
      text('glinto:coach.winter2Angle', 'Film your work by the light of one lamp'),
    ],
    [
      text('glinto:coach.winter3', 'Looking after things'),
      text('glinto:coach.winter3Text', 'Repairing is on many minds'),
      text('glinto:coach.winter3Angle', 'Mend something and tell why it is worth it'),
    ],
  ],
  [
    [
      text('glinto:coach.spring1', 'Spring cleaning'),
      text('glinto:coach.spring1Text', 'Everybody clears shelves and starts over'),
      text('glinto:coach.spring1Angle', 'Show what you threw out, and what stays'),
    ],
    [
      text('glinto:coach.spring2', 'First day outside'),
      text('glinto:coach.spring2Text', 'People move to gardens and balconies'),
      text('glinto:coach.spring2Angle', 'Take your work out of the door for a minute'),
    ],
    [
      text('glinto:coach.spring3', 'Colors return'),
      text('glinto:coach.spring3Text', 'People look for fresh colors'),
      text('glinto:coach.spring3Angle', 'Put your three colors of this spring side by side'),
    ],
  ],
  [
    [
      text('glinto:coach.summer1', 'Slow days'),
      text('glinto:coach.summer1Text', 'People have time and watch longer'),
      text('glinto:coach.summer1Angle', 'Let one step of your work run without a cut'),
    ],
    [
      text('glinto:coach.summer2', 'Traveling light'),
      text('glinto:coach.summer2Text', 'Many are on the road'),
      text('glinto:coach.summer2Angle', 'Recommend one place to visitors'),
    ],
    [
      text('glinto:coach.summer3', 'Long evenings'),
      text('glinto:coach.summer3Text', 'Guests come over'),
      text('glinto:coach.summer3Angle', 'Show how you would set the table with what you have'),
    ],
  ],
  [
    [
      text('glinto:coach.autumn1', 'Back to work'),
      text('glinto:coach.autumn1Text', 'Routines begin again'),
      text('glinto:coach.autumn1Angle', 'Share the habit that keeps your week together'),
    ],
    [
      text('glinto:coach.autumn2', 'Gifts made with care'),
      text('glinto:coach.autumn2Text', 'People begin to look for presents'),
      text('glinto:coach.autumn2Angle', 'Tell for whom your work makes a good present'),
    ],
    [
      text('glinto:coach.autumn3', 'Cosy at home'),
      text('glinto:coach.autumn3Text', 'Evenings move indoors'),
      text('glinto:coach.autumn3Angle', 'Show a quiet corner and what makes it so'),
    ],
  ],
]

const southern = new Set([
  'AR',
  'AU',
  'BO',
  'BW',
  'CL',
  'LS',
  'MG',
  'MU',
  'MZ',
  'NA',
  'NZ',
  'PE',
  'PY',
  'SZ',
  'UY',
  'ZA',
  'ZW',
])

/** What fits the time of the year, and the next holidays. */
export function trendsFor(creator: Creator & { country: string | null }, day: string): TrendItem[] {
  const { language, country } = creator
  const t = textsIn(language)
  const quarter = Math.floor((Number(day.slice(5, 7)) % 12) / 3)
  const here = country && southern.has(country) ? (quarter + 2) % 4 : quarter
  const written = new Intl.DateTimeFormat(tagOf(languageFor(language)), {
    day: 'numeric',
    month: 'long',
    timeZone: 'UTC',
  })
  const holidays = holidaysAhead(country, day, 60, language).slice(0, 3)
  return [
    ...holidays.map(({ day: at, name }) => ({
      type: 'holiday' as const,
      title: name,
      description: written.format(new Date(at)),
      contentAngle: t('glinto:coach.holidayAngle', 'Show how you prepare for it'),
    })),
    ...(subjects[here] ?? []).map(([title, description, angle]) => ({
      type: 'trend' as const,
      title: t(title.key, title.english),
      description: t(description.key, description.english),
      contentAngle: t(angle.key, angle.english),
    })),
  ]
}
