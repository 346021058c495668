/** What a column of a file can fill in a ticket. */
export const ticketImportFields = [
  'subject',
  'description',
  'customer_name',
  'customer_email',
  'status',
  'priority',
  'category',
  'assignee_email',
  'ticket_number',
  'tags',
  'created_at',
  'resolved_at',
] as const
export type TicketImportField = (typeof ticketImportFields)[number]

/** One ticket as it comes in; times as ISO texts, tags by commas. */
export type TicketImportRow = { subject: string } & Partial<Record<TicketImportField, string>>
