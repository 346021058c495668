import { lineOf } from '~/packages/core/markup/textOf'
import { checkSpamTriggers, type SpamCheck } from './checkSpamTriggers'
import { unknownFields } from './personalizeText'

type Mail = { subject?: string; html?: string }

/** The check of a mail to many before it leaves: what filters would take for spam, and fields that nothing fills. */
export const checkMail = ({ subject = '', html = '' }: Mail): SpamCheck & { unknown: string[] } => ({
  ...checkSpamTriggers({ subject, html }),
  unknown: unknownFields(`${subject}\n${lineOf(html)}`),
})
