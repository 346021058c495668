import { readdir } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { pathToFileURL } from 'node:url'
import type { Job } from './job'

/** The built files of `backend/jobs/`, by their names. */
export async function readJobs(folder: string): Promise<Map<string, Job>> {
  const files = (await readdir(folder)).filter((file) => file.endsWith('.js'))
  const jobs = files.map(async (file) => {
    const built: { default: Job } = await import(pathToFileURL(join(folder, file)).href)
    return [basename(file, '.js'), built.default] as const
  })
  return new Map(await Promise.all(jobs))
}
