import { providerFor } from '~/backend/functions/core/ai/provider'
import type { Backend } from '~/backend/server/backend'
import type { JobCall } from '~/backend/server/jobs/job'
import { translateLetter, type Letter } from './translateLetter'

type Waiting = Letter & { workspace_id: string; languages: string[] | null }

const read = `
  select c.workspace_id, c.subject, c.html_content, (
    select array_agg(distinct language_key(h.preferred_language)) from hub_campaign_recipients r join hub_contacts h on h.id = r.contact_id
    where r.campaign_id = c.id and language_key(h.preferred_language) is not null) as languages
  from hub_email_campaigns c where c.id = $1 and c.ai_translate and c.translations is null and c.has_recipients and c.status in ('queued', 'scheduled')`

/**
 * Whether a campaign can leave as far as its languages go. Each is made once, however many read it. What fails stops the campaign
 * before its first mail, and whoever started it is told.
 */
export async function isTranslated(id: string, asService: JobCall['asService'], backend: Backend): Promise<boolean> {
  const [waiting] = await asService((sql) => sql.query<Waiting>(read, [id]))
  if (!waiting) return true
  const { workspace_id, languages, ...letter } = waiting
  const provider = providerFor(workspace_id, backend.database)
  try {
    const translations: Record<string, Letter> = {}
    for (const language of provider ? (languages ?? []) : []) {
      // oxlint-disable-next-line no-await-in-loop -- one request at a time
      translations[language] = await translateLetter(provider!, letter, language)
    }
    await asService((sql) =>
      sql.query('update hub_email_campaigns set translations = $2 where id = $1 and has_recipients', [
        id,
        JSON.stringify(translations),
      ]),
    )
    return true
  } catch (error) {
    const reason = error instanceof Error ? error.message : String(error)
    await asService((sql) =>
      sql.query('select internal.give_up_campaign($1, $2, $3, $4)', [id, 'paused', 'Not translated yet: ', reason]),
    )
    return false
  }
}
