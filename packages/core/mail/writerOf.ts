/** The beginnings of addresses from which programs write. */
export const automatedSender =
  /^(no-?reply|do-?not-?reply|mailer-daemon|postmaster|notifications?|alerts?|news(letter)?|updates?|bounces?)([-+.].*)?$/i

/** Whose words a mail brings: web forms write by an address of their own, and name who is to be answered. */
export const writerOf = ({ from, replyTo }: { from: { email: string }; replyTo?: string }): string =>
  replyTo && automatedSender.test(from.email.split('@')[0] ?? '') ? replyTo : from.email
