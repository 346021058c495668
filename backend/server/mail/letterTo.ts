import type { Sql } from '~/backend/server/database/database'
import { letterLanguageFor } from '~/packages/core/languages/languageFor'
import { letterIn, type Letter } from '~/packages/core/languages/letterIn'

type Otherwise = {
  /** Who sends it. */
  sender?: string | null
  /** What the browser of the reader says, where they have asked for the mail themselves. */
  spoken?: string | null
  /** What the sender has chosen for this one. */
  chosen?: string | null
}

/** How a mail to somebody outside is written: in their language, where it is known, else in that of whoever sends it. */
export async function letterTo(
  sql: Sql,
  workspaceId: string | null | undefined,
  address: string,
  { sender = null, spoken = null, chosen = null }: Otherwise = {},
): Promise<Letter> {
  const [found] = await sql.query<{ language: string | null; home: string | null }>(
    `select coalesce(nullif($5::text, ''), internal.own_language($1, $2), nullif($4::text, ''), internal.language_at($1, $2, $3)) as language,
       internal.country_of($1) as home`,
    [workspaceId ?? null, address, sender, spoken, chosen],
  )
  return letterIn(found?.language, found?.home)
}

/** Notes in which language somebody has written to these addresses: they get the next letter in it, too, unless they wish another one. */
export const keepLanguage = (sql: Sql, workspaceId: string, to: string[], { language }: Letter) =>
  sql.query('select internal.keep_language($1, $2, $3)', [workspaceId, to, language])

/**
 * How somebody is written to who typed this address on one of our pages: where nothing else is known, as their browser says. All mails
 * that follow come in the same language.
 */
export async function letterToVisitor(
  sql: Sql,
  workspaceId: string,
  address: string,
  spoken: string | null,
): Promise<Letter> {
  const letter = await letterTo(sql, workspaceId, address, { spoken })
  if (address) await keepLanguage(sql, workspaceId, [address], letter)
  return letter
}

/** How one paper for several people is written: in the language that all of them read, else in that of whoever sends it. */
export async function letterToAll(
  sql: Sql,
  workspaceId: string,
  addresses: string[],
  sender: string | null,
): Promise<Letter> {
  const found = await sql.query<{ language: string | null; own: string | null; home: string | null }>(
    `select internal.language_at($1, one, $3) as language, coalesce((select locale from profiles where user_id = $3),
       internal.language_of($1)) as own, internal.country_of($1) as home from unnest($2::text[]) one`,
    [workspaceId, addresses, sender],
  )
  const [language, ...others] = new Set(found.map((one) => letterLanguageFor(one.language)))
  return letterIn(others.length === 0 ? language : found[0]?.own, found[0]?.home)
}
