/** What a sender gives to a mail and is markup by nature: links and lines. */
export const senderMarkup = ['phone_link', 'linkedin_button', 'meeting_link_button', 'rich_signature'] as const

export const isSenderMarkup = (field: string): field is `sender.${(typeof senderMarkup)[number]}` =>
  senderMarkup.some((name) => field === `sender.${name}`)
