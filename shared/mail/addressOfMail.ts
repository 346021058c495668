/** In Mail, with the message open. */
export const addressOfMail = (mailbox: string, message: string) =>
  `/intelligence/mail?${new URLSearchParams({ mailbox, message })}`
