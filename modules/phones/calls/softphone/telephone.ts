/** How a call stands, as the backend has it. */
export type CallNews = { callId: string; status: string; seconds: number | null; isRecorded: boolean }

export type CallRequest = {
  callId: string
  workspaceId: string
  to: string
  numberId?: string
  country?: string | null
  contactId?: string | null
  companyId?: string | null
  dealId?: string | null
  queuedId?: string
}

/** The number as it was dialled, and whose it is where that is known. */
export type Called = { number: string; contactId: string | null }

/** The place at one end of a call, and the pass to it. */
export type LeftLine = { seatId: string; token: string }

/** The telephone of the browser. It has one call at a time. */
export type Telephone = {
  call: (request: CallRequest) => Promise<Called>
  answer: (callId: string, workspaceId: string) => Promise<void>
  decline: (callId: string) => Promise<void>
  mute: (isMuted: boolean) => void
  key: (key: string) => void
  /** Hangs up, and ends what is left of the call here. */
  hangUp: () => Promise<void>
  /** The page goes. Answers what the next one needs to go on with the call, where that is possible. */
  leave: () => LeftLine | undefined
  /** Goes on with it after a reload. */
  goOn: (callId: string, left: LeftLine) => Promise<void>
  /** Asks how the call stands, after news of it. */
  refresh: () => void
}

export type TelephoneEvents = { onNews: (news: CallNews) => void }
