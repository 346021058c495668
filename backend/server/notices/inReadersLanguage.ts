import type { Sql } from '~/backend/server/database/database'
import ar from '~/locales/ar/accountMails'
import de from '~/locales/de/accountMails'
import es from '~/locales/es/accountMails'
import fr from '~/locales/fr/accountMails'
import he from '~/locales/he/accountMails'
import ja from '~/locales/ja/accountMails'
import pt from '~/locales/pt/accountMails'
import ru from '~/locales/ru/accountMails'
import zh from '~/locales/zh/accountMails'
import norwegianRoles from '~/locales/no/common/rights'
import norwegian from '~/locales/no/notices'
import { knownZone } from '~/packages/core/calendar/zonedTime'
import { fillPlaceholders } from '~/packages/core/languages/fillPlaceholders'
import { type Notice, sayNotice, sayNoticeDetail } from '~/packages/core/notices/sayNotice'
import type { Translate } from '~/packages/core/translations'

const translated: Record<string, Record<string, string>> = {
  ar,
  de,
  es,
  fr,
  he,
  ja,
  pt,
  ru,
  zh,
  no: { ...norwegianRoles, ...norwegian },
}

/** As a person's profile names them. */
export type Reader = { locale: string | null; timezone: string | null }

/** Browsers name the two written forms of Norwegian, and several languages after each other. */
const languageOf = (tags: string | null) =>
  tags
    ?.toLowerCase()
    .replace(/^n[bn]\b/, 'no')
    .split(/\W/)[0] ?? ''

/** The texts of news and mails in the language of their reader. */
export function textsFor({ locale }: Pick<Reader, 'locale'>): Translate {
  const texts = translated[languageOf(locale)] ?? {}
  return (key, ...parts) => {
    const english = parts.find((part) => typeof part === 'string') ?? key
    const values = parts.find((part) => typeof part === 'object') ?? {}
    return fillPlaceholders(texts[key.replace(/^(notices|common):/, '')] ?? english, values)
  }
}

/** The texts of a mail to a person. `spoken` is what their browser says, for whoever has chosen no language yet. */
export async function textsForPerson(sql: Sql, userId?: string, spoken: string | null = null): Promise<Translate> {
  const [profile] = await sql.query<Pick<Reader, 'locale'>>('select locale from profiles where user_id = $1', [
    userId ?? null,
  ])
  return textsFor({ locale: profile?.locale ?? spoken })
}

/** News that leave the application, as their reader would find them there. */
export function inReadersLanguage(reader: Reader, notice: Notice & { title: string }): { title: string; text: string } {
  const t = textsFor(reader)
  const isTag = /^[a-z]{2,3}(-[a-z\d]+)*$/i.test(reader.locale ?? '')
  const place = { language: (isTag && reader.locale) || 'en-GB', timeZone: knownZone(reader.timezone) ?? 'UTC' }
  return { title: sayNotice(t, place, notice.type, notice.title), text: sayNoticeDetail(t, place, notice) }
}
