import type { Backend } from '~/backend/server/backend'
import { sendOutside } from '~/backend/server/connections/sendOutside'
import { service as everything } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { letterIn, type Letter } from '~/packages/core/languages/letterIn'

/** Slack gives each channel such an address. Nothing is sent to any other host. */
export const isSlackAddress = (address: string): boolean => {
  const url = URL.parse(address)
  return url?.protocol === 'https:' && url.host === 'hooks.slack.com' && !url.username
}

export async function writeToSlack(address: string, text: string): Promise<void> {
  if (!isSlackAddress(address)) throw new FunctionProblem(422, 'This is not the address of a Slack channel')
  const headers = { 'content-type': 'application/json' }
  const answer = await sendOutside(
    { title: 'Slack' },
    { url: address, method: 'POST', headers, body: JSON.stringify({ text }) },
  )
  if (!answer.ok) throw new FunctionProblem(422, 'Slack no longer knows this address')
}

const wanted = `
  select s.mail_alerts, case when s.slack_alerts then s.slack_webhook_url end as slack, w.name,
    internal.country_of(w.id) as home, internal.language_of(w.id) as language,
    (select coalesce(jsonb_agg(jsonb_build_object('email', u.email, 'locale', p.locale)), '[]')
      from memberships m join auth.users u on u.id = m.user_id left join profiles p on p.user_id = u.id
      where m.workspace_id = w.id and m.role in ('owner', 'admin') and is_live(m)) as admins
  from hub_ad_safety_settings s join workspaces w on w.id = s.workspace_id where w.id = $1`

type Wanted = {
  mail_alerts: boolean
  slack: string | null
  name: string
  home: string
  language: string | null
  admins: { email: string; locale: string | null }[]
}

/** Tells ad admins what needs them, each in their language, on the channels that the workspace chose. False where it chose none. */
export async function alertAboutAds(
  backend: Backend,
  workspaceId: string,
  write: (letter: Letter) => { subject: string; text: string },
  page = '/marketing/ads/accounts',
): Promise<boolean> {
  const href = `${backend.address}${page}?workspace=${workspaceId}`
  const [settings] = await backend.database.transaction(everything, async (sql) => {
    const found = await sql.query<Wanted>(wanted, [workspaceId])
    for (const { mail_alerts, name, home, language, admins } of found) {
      for (const { email: to, locale } of mail_alerts ? admins : []) {
        const letter = letterIn(locale ?? language, home)
        const { subject, text } = write(letter)
        // oxlint-disable-next-line no-await-in-loop -- one transaction
        await sendMessage(sql, {
          kind: 'mail',
          to,
          workspace_id: workspaceId,
          subject: `${subject} (${name})`,
          text,
          link: { label: letter.t('common:open', 'Open'), href },
        })
      }
    }
    return found
  })
  if (!settings?.slack) return settings?.mail_alerts ?? false
  const { subject, text } = write(letterIn(settings.language, settings.home))
  // The mail is out, and the page shows it as well.
  await writeToSlack(settings.slack, `*${subject}* (${settings.name})\n${text}\n${href}`).catch((error: unknown) =>
    console.error('[ads] Slack did not take an alert:', error),
  )
  return true
}
