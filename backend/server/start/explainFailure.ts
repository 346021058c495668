import type { Settings } from './settings'

const fieldOf = (error: unknown, name: string) => (error instanceof Error ? Reflect.get(error, name) : undefined)

/** One sentence for whoever starts the server, about what they can mend. */
export function explainFailure(error: unknown, { port, dataFolder }: Settings): string {
  const code = fieldOf(error, 'code')
  if (code === 'EADDRINUSE') return `Port ${port} is in use. Stop the program that uses it, or set PORT.`
  if (code === 'EACCES' && fieldOf(error, 'syscall') === 'listen')
    return `Port ${port} may not be used by you. Set PORT to a number above 1024.`
  if (code === 'EADDRNOTAVAIL') return 'HOST is not an address of this machine.'
  if (['EACCES', 'EPERM', 'EROFS', 'EEXIST', 'ENOTDIR'].includes(String(code))) {
    return `The data folder ${dataFolder} cannot be written. Give yourself the right, or set DATA_DIR.`
  }
  if (code === 'ENOSPC') return `The disk of ${dataFolder} is full. Free some space, or set DATA_DIR.`
  return error instanceof Error ? error.message : String(error)
}
