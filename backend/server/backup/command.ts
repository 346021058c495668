import { resolve } from 'node:path'

/** The folder that somebody named, seen from where they are. */
export function chosenFolder(command: string): string {
  const [folder] = process.argv.slice(2)
  if (!folder) throw new Error(`Say which folder: npm run ${command} -- <folder>`)
  return resolve(process.env.INIT_CWD ?? '.', folder)
}

/** Does what a command is for, and says in one sentence why it can't. */
export async function runCommand(work: () => Promise<void>): Promise<void> {
  try {
    await work()
    process.exit()
  } catch (error) {
    const isFull = error instanceof Error && 'code' in error && error.code === 'ENOSPC'
    console.error(
      isFull ? 'The disk is full. Free some space, and try again.' : error instanceof Error ? error.message : error,
    )
    process.exit(1)
  }
}
