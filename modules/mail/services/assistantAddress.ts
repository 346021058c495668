/** Where the assistant of a mailbox shows what it proposes. */
export const assistantAddress = '/intelligence/mail/assistant'
