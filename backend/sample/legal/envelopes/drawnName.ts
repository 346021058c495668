import { readFileSync } from 'node:fs'

/** As a signer drew their name, in a file of their first name. */
export const drawnName = (name: string): string => {
  const file = `backend/sample/legal/envelopes/${name.split(' ')[0]!.toLowerCase()}.png`
  return `data:image/png;base64,${readFileSync(file, 'base64')}`
}
