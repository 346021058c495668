/** A line of a call as its viewers get it. The caller is the user of the agent. */
export type SaidLine = { role: 'user' | 'assistant'; content: string; timestamp: string }

/** What stands behind a sentence that the caller cut off. */
const cutOff = ' —'

const clock = (seconds: number) => `${Math.floor(seconds / 60)}:${String(Math.floor(seconds % 60)).padStart(2, '0')}`

/** What is said in a call, with the time since its beginning. */
export class Said {
  readonly lines: SaidLine[] = []
  readonly #begun = Date.now()

  add(role: SaidLine['role'], content: string): SaidLine | undefined {
    const words = content.trim()
    if (!words) return undefined
    const line = { role, content: words, timestamp: clock((Date.now() - this.#begun) / 1000) }
    this.lines.push(line)
    return line
  }

  /** The agent was interrupted: only so much of its sentence was heard. */
  correct(heard: string): void {
    const last = this.lines.findLast(({ role }) => role === 'assistant')
    if (last) last.content = `${heard.trim()}${cutOff}`
  }
}
