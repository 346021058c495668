/*
 * Bundles `tools/texts/main.ts` in memory, writes it to `.build/texts` under a name made from the
 * hash of its code, and imports it from there, so the same code reuses the same file. Run
 * directly, it installs packages first, then hands the arguments to `work`, whose number becomes
 * the exit code.
 */
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, renameSync, writeFileSync } from 'node:fs'
import { resolve } from 'node:path'
import { pathToFileURL } from 'node:url'
import { rolldown } from 'rolldown'

/** What reads and writes all texts (`tools/texts/`), as a program that Node can run. */
export async function textTools() {
  const bundle = await rolldown({
    input: 'tools/texts/main.ts',
    platform: 'node',
    tsconfig: './tsconfig.json',
    external: (id) => !/^[./~]/.test(id),
  })
  const { output } = await bundle.generate({ format: 'esm' })
  await bundle.close()
  const [{ code }] = output
  const file = resolve(`.build/texts/tools-${createHash('sha256').update(code).digest('hex').slice(0, 10)}.mjs`)
  if (!existsSync(file)) {
    mkdirSync('.build/texts', { recursive: true })
    // Builds beside each other make the same file.
    const draft = `${file}.${process.pid}`
    // Written aside and then renamed, so that a process which finds the file finds all of it.
    writeFileSync(draft, code)
    renameSync(draft, file)
  }
  return import(pathToFileURL(file).href)
}

if (process.argv[1] && import.meta.url === pathToFileURL(process.argv[1]).href) {
  const { installPackages } = await import('./install.mjs')
  installPackages()
  const { work } = await textTools()
  process.exitCode = work(process.argv.slice(2))
}
