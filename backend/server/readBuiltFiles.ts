import { readdir } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { pathToFileURL } from 'node:url'

/** What the built files of a folder export, by their names. */
export async function readBuiltFiles<Exported>(folder: string): Promise<Map<string, Exported>> {
  const files = (await readdir(folder)).filter((file) => file.endsWith('.js'))
  const exported = files.map(async (file) => {
    const built: { default: Exported } = await import(pathToFileURL(join(folder, file)).href)
    return [basename(file, '.js'), built.default] as const
  })
  return new Map(await Promise.all(exported))
}
