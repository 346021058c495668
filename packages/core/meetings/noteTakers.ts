/** How far a note-taker is in a meeting elsewhere, in this order. */
export const botStates = ['joining', 'waiting', 'recording', 'processing', 'done'] as const
export type BotState = (typeof botStates)[number] | 'failed' | 'cancelled' | 'marked'

/** On its way into a meeting, there, or bringing back what it recorded. */
export const activeBotStates = ['joining', 'waiting', 'recording', 'processing'] as const

/** So long before they begin, meetings of other calendars are looked up there. */
export const marksAhead = 15 * 60_000

/** Kinds of meetings that can be recorded without being asked each time. */
export const autoRecordKinds = ['hosted', 'outside', 'repeated'] as const
export type AutoRecordKind = (typeof autoRecordKinds)[number]
