import type { Creator, Speech } from './patterns'
import { holidaysAhead } from './holidaysAhead'

export type TrendItem = {
  type: 'news' | 'trend' | 'holiday'
  title: string
  description: string
  contentAngle: string
}

type Subject = [title: string, description: string, angle: string]

/** What people talk about in a quarter of the year, from winter on, by the northern seasons. */
const subjects: Record<Speech, Subject[][]> = {
  en: [
    [
      [
        'New beginnings',
        'People plan the year and look for small steps',
        'Show the first step of something you do well',
      ],
      ['Warm light', 'Days are short and people stay in', 'Film your work by the light of one lamp'],
      ['Looking after things', 'Repairing is on many minds', 'Mend something and tell why it is worth it'],
    ],
    [
      ['Spring cleaning', 'Everybody clears shelves and starts over', 'Show what you threw out, and what stays'],
      ['First day outside', 'People move to gardens and balconies', 'Take your work out of the door for a minute'],
      ['Colors return', 'People look for fresh colors', 'Put your three colors of this spring side by side'],
    ],
    [
      ['Slow days', 'People have time and watch longer', 'Let one step of your work run without a cut'],
      ['Traveling light', 'Many are on the road', 'Recommend one place to visitors'],
      ['Long evenings', 'Guests come over', 'Show how you would set the table with what you have'],
    ],
    [
      ['Back to work', 'Routines begin again', 'Share the habit that keeps your week together'],
      ['Gifts made with care', 'People begin to look for presents', 'Tell for whom your work makes a good present'],
      ['Cosy at home', 'Evenings move indoors', 'Show a quiet corner and what makes it so'],
    ],
  ],
  no: [
    [
      ['Ny start', 'Folk planlegger året og ser etter små steg', 'Vis første steg i noe du er god til'],
      ['Varmt lys', 'Dagene er korte og folk holder seg inne', 'Film arbeidet ditt i lyset fra én lampe'],
      ['Ta vare på ting', 'Mange er opptatt av å reparere', 'Reparer noe og fortell hvorfor det er verdt det'],
    ],
    [
      ['Vårrengjøring', 'Alle rydder hyller og begynner på nytt', 'Vis hva du kastet, og hva som får bli'],
      ['Første dag ute', 'Folk flytter ut i hager og på balkonger', 'Ta arbeidet med ut døren et minutt'],
      ['Fargene kommer tilbake', 'Nå ser folk etter friske farger', 'Legg vårens tre farger ved siden av hverandre'],
    ],
    [
      ['Rolige dager', 'Folk har tid og ser lenger', 'La ett steg i arbeidet gå uten klipp'],
      ['Lett bagasje', 'Mange er på reise', 'Anbefal ett sted til besøkende'],
      ['Lange kvelder', 'Gjestene kommer', 'Vis hvordan du dekker bordet med det du har'],
    ],
    [
      ['Tilbake til hverdagen', 'Rutinene begynner igjen', 'Del vanen som holder uken din sammen'],
      ['Gaver laget med omtanke', 'Folk begynner å se etter gaver', 'Fortell hvem arbeidet ditt er en god gave til'],
      ['Koselig hjemme', 'Kveldene flytter inn', 'Vis et stille hjørne og hva som gjør det til det'],
    ],
  ],
}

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
  const { speech, country } = creator
  const quarter = Math.floor((Number(day.slice(5, 7)) % 12) / 3)
  const here = country && southern.has(country) ? (quarter + 2) % 4 : quarter
  const written = new Intl.DateTimeFormat(speech === 'no' ? 'nb' : 'en', {
    day: 'numeric',
    month: 'long',
    timeZone: 'UTC',
  })
  const holidays = holidaysAhead(country, day, 60, speech).slice(0, 3)
  return [
    ...holidays.map(({ day: at, name }) => ({
      type: 'holiday' as const,
      title: name,
      description: written.format(new Date(at)),
      contentAngle: speech === 'no' ? 'Vis hvordan dere forbereder dere' : 'Show how you prepare for it',
    })),
    ...(subjects[speech][here] ?? []).map(([title, description, contentAngle]) => ({
      type: 'trend' as const,
      title,
      description,
      contentAngle,
    })),
  ]
}
