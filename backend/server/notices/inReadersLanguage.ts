import norwegian from '~/locales/no/notices'
import { fillPlaceholders } from '~/packages/core/languages/fillPlaceholders'
import { type Notice, sayNotice, sayNoticeDetail } from '~/packages/core/notices/sayNotice'
import type { Translate } from '~/packages/core/translations'

const translated: Record<string, Record<string, string>> = { no: norwegian }

/** As a person's profile names them. */
export type Reader = { locale: string | null; timezone: string | null }

/** The texts of news in the language of their reader. */
export function textsFor({ locale }: Reader): Translate {
  const texts = translated[locale ?? ''] ?? {}
  return (key, ...parts) => {
    const english = parts.find((part) => typeof part === 'string') ?? key
    const values = parts.find((part) => typeof part === 'object') ?? {}
    return fillPlaceholders(texts[key.replace('notices:', '')] ?? english, values)
  }
}

/** News that leave the application, as their reader would find them there. */
export function inReadersLanguage(reader: Reader, notice: Notice & { title: string }): { title: string; text: string } {
  const t = textsFor(reader)
  const place = { language: reader.locale ?? 'en-GB', timeZone: reader.timezone ?? 'UTC' }
  return { title: sayNotice(t, place, notice.type, notice.title), text: sayNoticeDetail(t, place, notice) }
}
