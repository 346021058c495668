import { readFile } from 'node:fs/promises'

/** A file that pages fetch by this path, such as a typeface. */
export const readPublicFile = async (path: string) => new Uint8Array(await readFile(`app/public${path}`))
