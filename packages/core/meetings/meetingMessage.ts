export type MeetingAttachment = { mime: string; url: string; name: string }

/** What somebody in a meeting wrote to the others. */
export type MeetingMessage = {
  id: string
  /** An account, or the seat of a guest. */
  personId: string
  senderName: string
  content: string
  attachments: MeetingAttachment[]
  /** Who reacted, by sign. */
  reactions: Record<string, string[]>
  createdAt: string
}
