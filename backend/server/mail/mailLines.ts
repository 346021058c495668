import type { SMTPServerSession } from 'smtp-server'
import { limits } from '~/backend/server/limits'
import { networkOf } from '~/backend/server/networkOf'

type Session = Pick<SMTPServerSession, 'id' | 'remoteAddress'>

/** So that no machine keeps others from bringing mail: each has a few lines, and a while for each mail. `end` closes one of them. */
export function mailLines(end: (id: string) => void) {
  const lines = new Map<string, Map<string, NodeJS.Timeout>>()
  const wait = (id: string) => setTimeout(end, limits.minutesForMail.visitor * 60_000, id).unref()
  const close = ({ id, remoteAddress }: Session) => {
    const machine = networkOf(remoteAddress)
    const own = lines.get(machine)
    clearTimeout(own?.get(id))
    own?.delete(id)
    if (own?.size === 0) lines.delete(machine)
  }
  return {
    /** False where its machine has enough of them. */
    open({ id, remoteAddress }: Session): boolean {
      const machine = networkOf(remoteAddress)
      const own = lines.get(machine) ?? new Map<string, NodeJS.Timeout>()
      if (own.size >= limits.mailLines.visitor) return false
      lines.set(machine, own.set(id, wait(id)))
      return true
    },
    /** A mail has come whole: the next one has its own time. */
    goOn({ id, remoteAddress }: Session): void {
      const own = lines.get(networkOf(remoteAddress))
      if (!own?.has(id)) return
      clearTimeout(own.get(id))
      own.set(id, wait(id))
    },
    close,
  }
}
