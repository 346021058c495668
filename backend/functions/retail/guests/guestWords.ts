import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { textsIn } from '~/backend/server/texts/textsIn'
import { languageFor } from '~/packages/core/languages/languageFor'

/** Guests are written to in the language of whoever has it sent. */
export async function languageOfCaller({ userId, asService }: FunctionCall): Promise<string> {
  const [person] = await asService((sql) =>
    sql.query<{ locale: string | null }>('select locale from profiles where user_id = $1', [userId]),
  )
  return languageFor(person?.locale)
}

type Booked = { date: string; time: string; party: number }

/** "Halden Shop: your table for 4 is booked, Thu, Jun 11, 8:00 PM." */
export async function bookingText(call: FunctionCall, venue: string, { date, time, party }: Booked): Promise<string> {
  const language = await languageOfCaller(call)
  const when = new Date(`${date}T${time}Z`).toLocaleString(language, {
    weekday: 'short',
    month: 'short',
    day: 'numeric',
    hour: 'numeric',
    minute: '2-digit',
    timeZone: 'UTC',
  })
  return textsIn(language)('guests:message.booked', '{{venue}}: your table for {{party}} is booked, {{when}}.', {
    venue,
    party,
    when,
  })
}
