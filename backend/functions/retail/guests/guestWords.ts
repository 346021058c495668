import type { FunctionCall } from '~/backend/server/functions/edgeFunction'

/** What guests are written in a text or mail, in the language of whoever has it sent. */
const words = {
  en: {
    booked: (venue: string, when: string, party: number) => `${venue}: your table for ${party} is booked, ${when}.`,
    off: (percent: string) => `${percent} off your order`,
    order: 'Order now',
  },
  no: {
    booked: (venue: string, when: string, party: number) => `${venue}: bordet ditt til ${party} er bestilt, ${when}.`,
    off: (percent: string) => `${percent} avslag på bestillingen`,
    order: 'Bestill nå',
  },
}
export type GuestLanguage = keyof typeof words
export const guestWords = (language: GuestLanguage) => words[language]

export async function languageOfCaller({ userId, asService }: FunctionCall): Promise<GuestLanguage> {
  const [person] = await asService((sql) =>
    sql.query<{ locale: string | null }>('select locale from profiles where user_id = $1', [userId]),
  )
  return /^(no|nb|nn)/.test(person?.locale ?? '') ? 'no' : 'en'
}

type Booked = { date: string; time: string; party: number }

/** "Halden Shop: your table for 4 is booked, Thu, Jun 11 20:00." */
export async function bookingText(call: FunctionCall, venue: string, { date, time, party }: Booked): Promise<string> {
  const language = await languageOfCaller(call)
  const day = new Date(date).toLocaleDateString(language, {
    weekday: 'short',
    month: 'short',
    day: 'numeric',
    timeZone: 'UTC',
  })
  return words[language].booked(venue, `${day} ${time}`, party)
}
