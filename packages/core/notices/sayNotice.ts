import { zoneName } from '~/packages/core/calendar/zoneName'
import { knownZone } from '~/packages/core/calendar/zonedTime'
import type { Translate } from '~/packages/core/translations'
import { readSentence } from '~/packages/core/languages/readSentence'
import type { Text } from '~/packages/core/text'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { Database } from '~/packages/db/database.types'
import { sayLeave } from './sayLeave'

/** What the titles of a kind of news say, and what stands below them where nobody wrote it. */
type Sentences = {
  titles: Text[]
  details?: Text[]
  /** As the backend wrote them once: people still have such news. */
  former?: Text[]
}
/** By the beginning of the kind, as `task_`. */
export type Kinds = Record<string, Sentences>

/**
 * The backend writes news in English, as it knows nobody's language. `kinds/<module>.ts` holds its sentences, with which
 * readers find them in their own language, here and in mail. Words of people stay as they are.
 */
export const knownNews = Object.values(
  import.meta.glob<Kinds>('./kinds/*.ts', { eager: true, import: 'default' }),
).flatMap((kinds) => Object.entries(kinds))

/** "5 January" as the reader writes it. */
function writeDay(day: string, language: string): string {
  const time = Date.parse(`${day} 2000 UTC`)
  const format = new Intl.DateTimeFormat(language, { day: 'numeric', month: 'long', timeZone: 'UTC' })
  return Number.isNaN(time) ? day : format.format(time)
}

function say(t: Translate, { language }: Reader, kind: string | null, words: string, part: keyof Sentences): string {
  const known = knownNews.flatMap(([start, sentences]) =>
    kind?.startsWith(start) ? [...(sentences[part] ?? []), ...(sentences.former ?? [])] : [],
  )
  for (const one of known) {
    const values = readSentence(one.english, words)
    if (!values) continue
    const { day, subject } = values
    const told = {
      ...(day && { day: writeDay(day, language) }),
      ...(subject && { subject: sayLeave(t, language, subject) }),
    }
    return t(one.key, one.english, { ...values, ...told })
  }
  return words
}

/** What the backend wrote for a kind of news, in the language of the reader. */
export const sayNotice = (t: Translate, reader: Reader, kind: string | null, title: string): string =>
  say(t, reader, kind, title, 'titles')

export type Notice = Pick<Database['public']['Tables']['notifications']['Row'], 'type' | 'message' | 'details'>
/** The reader's language and, where a page does not know it by itself, their time zone. */
type Reader = { language: string; timeZone?: string }

/** When an event takes place, by the clock of the reader. A whole day is the same everywhere. */
function writeEventTime({ details }: Notice, { language, timeZone }: Reader): string | undefined {
  const { start_time, end_time, all_day, timezone } = jsonObject(details)
  const [start, end] = [Date.parse(jsonText(start_time)), Date.parse(jsonText(end_time))]
  if (Number.isNaN(start + end)) return undefined
  const format = all_day
    ? new Intl.DateTimeFormat(language, { dateStyle: 'medium', timeZone: knownZone(jsonText(timezone)) ?? 'UTC' })
    : new Intl.DateTimeFormat(language, { dateStyle: 'medium', timeStyle: 'short', timeZone })
  const time = format.formatRange(start, all_day ? end - 60_000 : end)
  // Whoever reads it elsewhere may be somewhere else by now.
  return timeZone && !all_day ? `${time} (${zoneName(timeZone, language)})` : time
}

/** What stands below the title of news, in the language of the reader. */
export function sayNoticeDetail(t: Translate, reader: Reader, notice: Notice): string {
  const detail = writeEventTime(notice, reader) ?? say(t, reader, notice.type, notice.message ?? '', 'details')
  return jsonObject(notice.details).is_optional === true ? `${detail} · ${t('notices:optional', 'Optional')}` : detail
}
