/** Several things that a click does with a conversation. What it names is kept by its id. */
export type QuickStep = {
  id: string
  name: string
  /** Where the conversation goes: 'archive', 'trash', or a folder by its id. It stays without one. */
  moveTo?: string
  /** The id of a label. */
  label?: string
  isFlagged?: boolean
  /** With what an answer begins, which the person then sends. */
  reply?: string
}
