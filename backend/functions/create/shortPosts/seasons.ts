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
      text('coach:winter1', 'New beginnings'),
      text('coach:winter1Text', 'People plan the year and look for small steps'),
      text('coach:winter1Angle', 'Show the first step of something you do well'),
    ],
    [
      text('coach:winter2', 'Warm light'),
      text('coach:winter2Text', 'Days are short and people stay in'),
      text('coach:winter2Angle', 'Record your work by the light of one lamp'),
    ],
    [
      text('coach:winter3', 'Looking after things'),
      text('coach:winter3Text', 'Repairing is on many minds'),
      text('coach:winter3Angle', 'Mend something and tell why it is worth it'),
    ],
  ],
  [
    [
      text('coach:spring1', 'Spring cleaning'),
      text('coach:spring1Text', 'Everybody clears shelves and starts over'),
      text('coach:spring1Angle', 'Show what you threw out, and what stays'),
    ],
    [
      text('coach:spring2', 'First day outside'),
      text('coach:spring2Text', 'People move to gardens and balconies'),
      text('coach:spring2Angle', 'Take your work out of the door for a minute'),
    ],
    [
      text('coach:spring3', 'Colors return'),
      text('coach:spring3Text', 'People look for fresh colors'),
      text('coach:spring3Angle', 'Put your three colors of this spring side by side'),
    ],
  ],
  [
    [
      text('coach:summer1', 'Slow days'),
      text('coach:summer1Text', 'People have time and watch longer'),
      text('coach:summer1Angle', 'Let one step of your work run without a cut'),
    ],
    [
      text('coach:summer2', 'Traveling light'),
      text('coach:summer2Text', 'Many are on the road'),
      text('coach:summer2Angle', 'Recommend one place to visitors'),
    ],
    [
      text('coach:summer3', 'Long evenings'),
      text('coach:summer3Text', 'Guests come over'),
      text('coach:summer3Angle', 'Show how you would set the table with what you have'),
    ],
  ],
  [
    [
      text('coach:autumn1', 'Back to work'),
      text('coach:autumn1Text', 'Routines begin again'),
      text('coach:autumn1Angle', 'Share the habit that keeps your week together'),
    ],
    [
      text('coach:autumn2', 'Gifts made with care'),
      text('coach:autumn2Text', 'People begin to look for presents'),
      text('coach:autumn2Angle', 'Tell for whom your work makes a good present'),
    ],
    [
      text('coach:autumn3', 'Cosy at home'),
      text('coach:autumn3Text', 'Evenings move indoors'),
      text('coach:autumn3Angle', 'Show a quiet corner and what makes it so'),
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
      contentAngle: t('coach:holidayAngle', 'Show how you prepare for it'),
    })),
    ...(subjects[here] ?? []).map(([title, description, angle]) => ({
      type: 'trend' as const,
      title: t(title.key, title.english),
      description: t(description.key, description.english),
      contentAngle: t(angle.key, angle.english),
    })),
  ]
}
