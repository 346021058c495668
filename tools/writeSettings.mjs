import { readFile, writeFile } from 'node:fs/promises'
import { rolldown } from 'rolldown'

async function write(path, change) {
  const former = await readFile(path, 'utf8').catch(() => '')
  const next = change(former)
  if (next !== former) await writeFile(path, next)
}

/** Says in the docs what each setting means, from the list that the console reads, too. */
export async function writeSettings() {
  const bundle = await rolldown({ input: 'tools/settingsPage.ts', tsconfig: './tsconfig.json' })
  const { output } = await bundle.generate({ format: 'esm' })
  await bundle.close()
  const { settingsPage, firstSettings } = await import(`data:text/javascript,${encodeURIComponent(output[0].code)}`)
  await write('docs/settings.md', () => settingsPage())
  await write('README.md', (text) => text.replace(/\| Setting \| Means \|\n(?:\|.*\n)+/, () => `${firstSettings()}\n`))
}
