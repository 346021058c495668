import { lineOf } from '~/packages/core/markup/textOf'
import { spamTriggers } from './spamTriggers'

type Mail = { subject?: string; html?: string }
export type SpamCheck = { score: number; reasons: string[]; block: boolean }

function isShouting(text: string): boolean {
  const letters = text.match(/\p{L}/gu)?.length ?? 0
  const capitals = text.match(/\p{Lu}/gu)?.length ?? 0
  return letters > 0 && capitals / letters > 0.6
}

/** What filters would take for spam in a mail that goes out by itself, and whether it is too much of it. */
export function checkSpamTriggers({ subject = '', html = '' }: Mail): SpamCheck {
  const title = subject.trim()
  const body = lineOf(html)
  const all = `${title}\n${body}`.toLowerCase()
  const links = html.match(/<a\s/gi)?.length ?? 0
  const phrases = spamTriggers.filter((phrase) => all.includes(phrase))
  const rules: [fires: boolean, weight: number, ...reasons: string[]][] = [
    [isShouting(title), 2, 'Subject is mostly capital letters'],
    [/[!?]{3}|\${2}|!!\s*$/.test(title), 2, 'Excessive punctuation in the subject'],
    [title.length > 140, 1, 'Subject line is very long'],
    [body.length > 40 && isShouting(body), 2, 'Body is mostly capital letters'],
    [
      phrases.length > 0,
      Math.min(9, 3 * phrases.length),
      ...phrases.map((phrase) => `Contains spam-trigger phrase: "${phrase}"`),
    ],
    [links > 50, 2, 'Unusually high number of links'],
    [links >= 3 && body.length < 60, 3, 'Almost all links, very little text'],
    [/https?:\/\/\d{1,3}(\.\d{1,3}){3}/i.test(html), 3, 'Links point at a raw IP address'],
    [!body && links === 0 && !/<img/i.test(html), 2, 'Email has no readable content'],
  ]
  const fired = rules.filter(([fires]) => fires)
  const score = fired.reduce((sum, [, weight]) => sum + weight, 0)
  return { score, reasons: fired.flatMap(([, , ...reasons]) => reasons), block: score >= 8 }
}
