import { readFileSync } from 'node:fs'

const ticksPerSecond = 100
const pageSize = 4096

/** For how many milliseconds another process has worked, and its memory in megabytes. Undefined where the system doesn't tell. */
export function usageOf(pid: number): { time: number; memory: number } | undefined {
  try {
    const text = readFileSync(`/proc/${pid}/stat`, 'utf8')
    // The name of the program may hold anything, also brackets.
    const fields = text
      .slice(text.lastIndexOf(')') + 2)
      .split(' ')
      .map(Number)
    const [user = 0, system = 0, pages = 0] = [fields[11], fields[12], fields[21]]
    return { time: ((user + system) / ticksPerSecond) * 1000, memory: (pages * pageSize) / 1e6 }
  } catch {
    return undefined
  }
}
