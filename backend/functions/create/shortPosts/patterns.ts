import type { Holiday } from './holidaysAhead'

/** In English and Norwegian. */
type Both = [english: string, norwegian: string]

export type Speech = 'en' | 'no'
const say = (words: Both, speech: Speech) => words[speech === 'no' ? 1 : 0]

type Pattern = {
  headline: Both
  why: Both
  /** What the camera sees, and what is said. */
  script: Both
  minutes: number
  type?: 'video' | 'carousel' | 'static'
}

const patterns: Pattern[] = [
  {
    headline: ['How it is made, in fifteen seconds', 'Slik lages det, på femten sekunder'],
    why: ['Hands at work stop people who scroll', 'Hender i arbeid får folk til å stoppe'],
    script: [
      '[Show your hands]\nThis is what a normal morning looks like here.\n\n[Close up]\nThis step takes the longest, and nobody ever sees it.\n\n[Show the result]\nAnd this is why we never skip it.',
      '[Vis hendene]\nSlik ser en vanlig morgen ut hos oss.\n\n[Nærbilde]\nDette steget tar lengst tid, og ingen får se det.\n\n[Vis resultatet]\nOg derfor hopper vi aldri over det.',
    ],
    minutes: 5,
  },
  {
    headline: ['The question we hear most', 'Spørsmålet vi får oftest'],
    why: ['A clear answer builds trust before people call', 'Et klart svar skaper tillit før folk tar kontakt'],
    script: [
      '[Look into the camera]\nThere is one question that nearly everybody asks us.\n\n[Pause]\nHere is the honest answer, in one sentence.\n\n[Smile]\nWhat would you like to know? Ask below.',
      '[Se inn i kameraet]\nDet er ett spørsmål nesten alle stiller oss.\n\n[Pause]\nHer er det ærlige svaret, i én setning.\n\n[Smil]\nHva lurer du på? Spør under.',
    ],
    minutes: 5,
  },
  {
    headline: ['Before and after', 'Før og etter'],
    why: ['A change that can be seen needs no explanation', 'En endring man kan se trenger ingen forklaring'],
    script: [
      '[Show how it began]\nThis is how it looked when we started.\n\n[Cut]\nOne thing made the difference.\n\n[Show it finished]\nWhich one do you like better?',
      '[Vis hvordan det begynte]\nSlik så det ut da vi startet.\n\n[Klipp]\nÉn ting gjorde forskjellen.\n\n[Vis det ferdige]\nHvilken liker du best?',
    ],
    minutes: 10,
    type: 'carousel',
  },
  {
    headline: ['A mistake that taught us something', 'En feil vi lærte av'],
    why: ['People remember who is honest', 'Folk husker dem som er ærlige'],
    script: [
      '[Look into the camera]\nThis one went wrong, and it was my fault.\n\n[Show it]\nHere you can see what happened.\n\n[Smile]\nSince then we do it another way. Save this before it happens to you.',
      '[Se inn i kameraet]\nDenne gikk galt, og det var min feil.\n\n[Vis den]\nHer ser du hva som skjedde.\n\n[Smil]\nSiden gjør vi det på en annen måte. Lagre dette før det skjer med deg.',
    ],
    minutes: 5,
  },
  {
    headline: ['One tip for beginners', 'Ett tips til nybegynnere'],
    why: ['Useful posts are saved and passed on', 'Nyttige innlegg blir lagret og delt'],
    script: [
      '[Look into the camera]\nIf you are new to this, begin here.\n\n[Show it]\nDo this one thing first. It saves you an hour.\n\n[Nod]\nFollow along for the next step.',
      '[Se inn i kameraet]\nEr du ny på dette, så begynn her.\n\n[Vis det]\nGjør denne ene tingen først. Det sparer deg for en time.\n\n[Nikk]\nFølg med for neste steg.',
    ],
    minutes: 5,
  },
  {
    headline: ['Who stands behind the work', 'Hvem som står bak arbeidet'],
    why: ['Faces get more answers than products', 'Ansikter får flere svar enn produkter'],
    script: [
      '[Wave]\nHello. You know our work, but you may not know us.\n\n[Show the room]\nThis is where I spend most of my day.\n\n[Smile]\nTell me where you are watching from.',
      '[Vink]\nHei. Du kjenner arbeidet vårt, men kanskje ikke oss.\n\n[Vis rommet]\nHer tilbringer jeg det meste av dagen.\n\n[Smil]\nFortell hvor du ser på fra.',
    ],
    minutes: 5,
  },
  {
    headline: ['What a customer said this week', 'Det en kunde sa denne uken'],
    why: ['Words of others count more than our own', 'Andres ord veier tyngre enn våre egne'],
    script: [
      'One sentence from a customer, large on a calm picture.\n\nThank them by name if they agree.',
      'Én setning fra en kunde, stort på et rolig bilde.\n\nTakk dem med navn hvis de er med på det.',
    ],
    minutes: 5,
    type: 'static',
  },
  {
    headline: ['Three things nobody tells you', 'Tre ting ingen forteller deg'],
    why: ['A number promises that it will be short', 'Et tall lover at det blir kort'],
    script: [
      '[Hold up one finger]\nFirst: the simple way is often the better one.\n\n[Two fingers]\nSecond: good things take the time they take.\n\n[Three fingers]\nThird: asking costs nothing.',
      '[Hold opp én finger]\nFor det første: Den enkle måten er ofte den beste.\n\n[To fingre]\nFor det andre: Gode ting tar den tiden de tar.\n\n[Tre fingre]\nFor det tredje: Det koster ingenting å spørre.',
    ],
    minutes: 10,
  },
  {
    headline: ['The tool we would never give away', 'Verktøyet vi aldri gir fra oss'],
    why: ['Small things have the best stories', 'Små ting har de beste historiene'],
    script: [
      '[Hold it up]\nIf I could keep only one thing, it would be this.\n\n[Show it in use]\nLook what it does.\n\n[Look into the camera]\nWhich one is yours?',
      '[Hold det opp]\nHvis jeg bare kunne beholde én ting, var det denne.\n\n[Vis det i bruk]\nSe hva det kan.\n\n[Se inn i kameraet]\nHvilket er ditt?',
    ],
    minutes: 5,
  },
  {
    headline: ['A day here, in five pictures', 'En dag her, i fem bilder'],
    why: ['An ordinary day is new to everybody else', 'En vanlig dag er ny for alle andre'],
    script: [
      'Morning: the door opens.\n\nWork: one detail up close.\n\nNoon: what is on the table.\n\nAfternoon: what got finished.\n\nEvening: the light goes out.',
      'Morgen: Døren åpnes.\n\nArbeid: én detalj på nært hold.\n\nMidt på dagen: det som står på bordet.\n\nEttermiddag: det som ble ferdig.\n\nKveld: Lyset slukkes.',
    ],
    minutes: 10,
    type: 'carousel',
  },
]

const localPattern: Pattern = {
  headline: ['A place in {{city}} that we like', 'Et sted i {{city}} vi liker'],
  why: ['Neighbours share what is close to them', 'Naboer deler det som er nær dem'],
  script: [
    '[Walk]\nYou have walked past this in {{city}} a hundred times.\n\n[Show it]\nWe come here when we need a good idea.\n\n[Smile]\nWhere should we go next?',
    '[Gå]\nDu har gått forbi dette i {{city}} hundre ganger.\n\n[Vis det]\nHit går vi når vi trenger en god idé.\n\n[Smil]\nHvor bør vi gå neste gang?',
  ],
  minutes: 5,
}
const holidayPattern: Pattern = {
  headline: ['What {{holiday}} is like with us', 'Slik er {{holiday}} hos oss'],
  why: ['Everybody thinks of that day already', 'Alle tenker på den dagen allerede'],
  script: [
    '[Look into the camera]\n{{holiday}} is nearly here.\n\n[Show your preparations]\nThis is what we do every year.\n\n[Smile]\nAnd you?',
    '[Se inn i kameraet]\nSnart er det {{holiday}}.\n\n[Vis forberedelsene]\nDette gjør vi hvert år.\n\n[Smil]\nOg dere?',
  ],
  minutes: 5,
}

export type DraftedPost = {
  headline: string
  why_it_matters?: string
  script_content: string
  caption: string
  hashtags: string[]
  cta?: string
  content_type: 'video' | 'carousel' | 'static'
  effort_minutes: number
  source_type?: 'ai' | 'local' | 'holiday' | 'trending'
}

/** "Kiln hall, Oslo" as a tag. */
export const hashtag = (words: string) => `#${words.replace(/[^\p{L}\p{N}]+/gu, '')}`

export type Creator = { city: string | null; industry: string[]; speech: Speech }

export const tagsFor = ({ city, industry }: Creator, ...more: string[]) =>
  [...new Set([...more, ...industry, city ?? ''].filter((words) => /[\p{L}\p{N}]/u.test(words)).map(hashtag))].slice(
    0,
    5,
  )

function draftOf(pattern: Pattern, creator: Creator, values: Record<string, string> = {}): DraftedPost {
  const write = (words: Both) =>
    say(words, creator.speech).replace(/\{\{(\w+)\}\}/g, (_, name: string) => values[name] ?? '')
  const headline = write(pattern.headline)
  const why = write(pattern.why)
  return {
    headline,
    why_it_matters: why,
    script_content: write(pattern.script),
    caption: `${headline}.`,
    hashtags: tagsFor(creator),
    content_type: pattern.type ?? 'video',
    effort_minutes: pattern.minutes,
    source_type: 'ai',
  }
}

/** Ideas for a day by patterns alone: others each day, one of the place, and one for a holiday that is near. */
export function plainIdeas(day: string, creator: Creator, holidays: Holiday[], count: number): DraftedPost[] {
  const from = Math.floor(Date.parse(day) / 86_400_000) * 3
  const turned = patterns.map((_, index) => patterns[(from + index) % patterns.length]!)
  const [holiday] = holidays
  const special: DraftedPost[] = [
    ...(creator.city
      ? [{ ...draftOf(localPattern, creator, { city: creator.city }), source_type: 'local' as const }]
      : []),
    ...(holiday
      ? [{ ...draftOf(holidayPattern, creator, { holiday: holiday.name }), source_type: 'holiday' as const }]
      : []),
  ]
  const [first, ...rest] = turned.map((pattern) => draftOf(pattern, creator))
  return [...(first ? [first] : []), ...special, ...rest].slice(0, count)
}

const opening: Record<DraftedPost['content_type'], Both> = {
  video: [
    '[Look into the camera]\n{{idea}}. Most people never get to see this.\n\n[Show it]\nThis is the moment that we wait for.\n\n[Close up]\nLook at this detail.\n\n[Smile]\nWhat would you like to see next?',
    '[Se inn i kameraet]\n{{idea}}. De færreste får se dette.\n\n[Vis det]\nDette er øyeblikket vi venter på.\n\n[Nærbilde]\nSe på denne detaljen.\n\n[Smil]\nHva vil du se neste gang?',
  ],
  carousel: [
    '{{idea}}\n\nHow it begins\n\nWhat matters most\n\nHow it turns out\n\nWhat would you like to see next?',
    '{{idea}}\n\nSlik begynner det\n\nDet viktigste\n\nSlik blir det\n\nHva vil du se neste gang?',
  ],
  static: ['{{idea}}\n\nOne picture says it best.', '{{idea}}\n\nÉtt bilde sier det best.'],
}

/** A first draft around somebody's own words. */
export function plainDraft(idea: string, type: DraftedPost['content_type'], creator: Creator): DraftedPost {
  const [line = ''] = idea.trim().split(/\n|(?<=[.!?])\s/)
  const words = line.replace(/(?<![.!?])[.!?]+$/, '')
  const headline = (words.charAt(0).toLocaleUpperCase() + words.slice(1)).slice(0, 120)
  const ask = say(['Tell us what you think.', 'Si hva du synes.'], creator.speech)
  return {
    headline,
    why_it_matters: say(['It shows something only you can show', 'Det viser noe bare du kan vise'], creator.speech),
    script_content: say(opening[type], creator.speech).replaceAll('{{idea}}', () => headline),
    caption: `${headline}. ${ask}`,
    hashtags: tagsFor(creator),
    cta: ask,
    content_type: type,
    effort_minutes: type === 'video' ? 5 : 10,
  }
}

/** What can be done to a draft without AI: it keeps its first and its last thought, and in each the first sentence. */
export function shortened(script: string): string {
  const parts = script.split(/\n\s*\n/)
  const kept = parts.length > 2 ? [parts[0]!, parts.at(-1)!] : parts
  return kept.map((part) => part.replace(/^((?:\[[^\]\n]*\]\s*)?[^.!?\n]+[.!?]?)[^]*$/, '$1').trim()).join('\n\n')
}

export const wantsShorter = (feedback: string) => /\b(short|brief|less|kort|mindre)/i.test(feedback)
