import { existsSync } from 'node:fs'
import { mkdir, rename, rm, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { pathToFileURL } from 'node:url'
import type { Backend } from '~/backend/server/backend'
import { builtFile } from '~/backend/server/workAside'
import { keptBuild } from './builds'

/** Lays the files of an older build beside the present one, where they find the same packages. */
async function layOut(backend: Pick<Backend, 'database'>, build: string, name: string): Promise<string> {
  const folder = builtFile(join('kept', `${build}-${name}`))
  if (existsSync(folder)) return folder
  const { functions, files } = await keptBuild(backend, build)
  const own = functions.find(({ slug }) => slug === name)
  if (!own) throw new Error(`The build ${build} has no function ${name}`)
  // Another process may do the same at this moment: the folder appears once it is whole.
  const begun = `${folder}.${process.pid}`
  await Promise.all(
    own.files.map(async (file) => {
      await mkdir(dirname(join(begun, file)), { recursive: true })
      await writeFile(join(begun, file), files[file] ?? '')
    }),
  )
  await rename(begun, folder).catch(async (error: unknown) => {
    await rm(begun, { recursive: true, force: true })
    if (!existsSync(folder)) throw error
  })
  return folder
}

/** What the file of a function exported at an earlier build. */
export async function loadVersion<File>(
  backend: Pick<Backend, 'database'>,
  build: string,
  name: string,
): Promise<File> {
  const folder = await layOut(backend, build, name)
  return import(pathToFileURL(join(folder, 'functions', `${name}.js`)).href)
}
