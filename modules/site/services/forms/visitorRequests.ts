/*
 * Sends what visitors enter to the backend with plain fetch calls. Sign-ups and wishes share one
 * helper that posts to a named edge function, while leads are written straight to a table through
 * the REST interface. Each promise resolves with nothing on success and rejects otherwise, so
 * callers need a catch to tell the visitor.
 */
import { backendAddress, backendKey, functionsAddress } from '~/packages/db/backendSettings'

/** Hands the words of a visitor to an edge function. Whatever keeps it from arriving is thrown. */
async function sendAsVisitor(name: string, headers: Record<string, string>, body: object): Promise<void> {
  const answer = await fetch(`${functionsAddress}/${name}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', ...headers },
    body: JSON.stringify(body),
  })
  // Read before the status is checked, so that a refusal can bring its own words. The body must
  // therefore be JSON even on success, or this rejects. Without an `error` the status is the
  // message, such as "429".
  const said: { error?: string } = await answer.json()
  if (!answer.ok) throw new Error(said.error ?? `${answer.status}`)
}

export type SignUp = { name: string; email: string; company: string }

export const sendSignUp = ({ email, name, company }: SignUp) =>
  sendAsVisitor(
    'submit-signup',
    { Authorization: `Bearer ${backendKey}` },
    { email, name, company, source: 'roi-report' },
  )

export type Wish = { title: string; area: string; description: string; email: string; website: string }

export const sendWish = ({ title, area, description, email, website }: Wish) =>
  sendAsVisitor(
    'feature-request-submit',
    { apikey: backendKey },
    {
      title: title.trim(),
      area,
      description: description.trim(),
      email: email.trim(),
      website,
      source: 'everything-page',
    },
  )

export type Lead = { name: string; email: string; message: string; source: 'contact' | 'demo' }

/** Goes without the backend client, which could not be fetched once the connection is gone. */
export async function sendLead({ name, email, message, source }: Lead): Promise<void> {
  // The `Prefer` header asks for no row in return, so only the status is looked at. An empty
  // message is stored as null.
  const answer = await fetch(`${backendAddress}/rest/v1/chat_leads`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', apikey: backendKey, Prefer: 'return=minimal' },
    body: JSON.stringify({ name, email, message: message || null, source, status: 'new' }),
  })
  if (!answer.ok) throw new Error(`${answer.status}`)
}
