/** A call as the telephone at its other end sees it. */
export type TelephoneLine = {
  callId: string
  /** Somebody calls this telephone. */
  isIncoming: boolean
  /** "ringing", "in-progress", or how it ended. */
  status: string
  company: string
  number: string
  /** What a caller hears while it rings. */
  greeting: string | null
  seconds: number | null
  /** What the other end has pressed. */
  keys: string | null
  isRecorded: boolean
  /** Nobody has answered: the caller may leave a message. */
  takesMessage: boolean
  otherSeat: string | null
  otherSession: string | null
}

/** A text between such a telephone and a workspace. */
export type TelephoneText = { id: string; isOwn: boolean; text: string }
