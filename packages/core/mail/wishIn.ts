const days =
  'today|tonight|tomorrow|monday|tuesday|wednesday|thursday|friday|saturday|sunday|noon|the end of the day|the end of the week|the end of the month|next week|i dag|i morgen|mandag|tirsdag|onsdag|torsdag|fredag|lørdag|søndag|slutten av uken|neste uke'
const months =
  'january|february|march|april|may|june|july|august|september|october|november|december|januar|februar|mars|mai|juni|juli|oktober|desember'
const deadline = new RegExp(
  `(?<!\\p{L})(?:by|before|until|no later than|innen|før|senest) (?:on |the |på )?(?:${days}|\\d{1,2}(?:st|nd|rd|th|\\.)? (?:${months})|(?:${months}) \\d{1,2}|\\d{1,2}[./]\\d{1,2}\\.?)(?!\\p{L})`,
  'iu',
)
const pressing =
  /(?<!\p{L})(?:asap|as soon as possible|urgent|deadline|snarest|så snart som mulig|haster|frist)(?!\p{L})/iu
const longest = 4000

export type MailWish = {
  /** As the mail says it: "by Friday". */
  deadline?: string
  isPressing: boolean
  asks: boolean
}

/** What a mail wants of its reader, by plain signs: a question, a day, a hurry. */
export function wishIn(text: string): MailWish {
  const said = text.slice(0, longest).replace(/\s+/g, ' ')
  const named = deadline.exec(said)?.[0]
  return {
    deadline: named,
    isPressing: named !== undefined || pressing.test(said),
    asks: /[?؟？](?:\s|$|["')])/.test(said),
  }
}
