import { normalizeBackendError, raised } from '~/packages/db/backendError'
import type { Packing, ProjectFile } from '~/shared/nav/feature'

/** Work that has told of nothing for so long will never end. */
const patience = 120_000

class TookTooLong extends Error {
  override name = 'TookTooLong'
}

export type LeftOut<Project> = { project: Project; why: 'slow' | 'empty' | 'failed'; refusal?: string }

async function withPatience<Result>(signal: AbortSignal, work: (packing: Packing) => Promise<Result>): Promise<Result> {
  const own = new AbortController()
  let timer: ReturnType<typeof setTimeout>
  try {
    return await new Promise<Result>((resolve, reject) => {
      const goesOn = () => {
        clearTimeout(timer)
        timer = setTimeout(() => reject(new TookTooLong()), patience)
      }
      signal.addEventListener('abort', () => reject(signal.reason), { signal: own.signal })
      goesOn()
      work({ signal: own.signal, goesOn }).then(resolve, reject)
    })
  } finally {
    clearTimeout(timer!)
    own.abort()
  }
}

type Collecting<Project> = { signal: AbortSignal; onProgress: (done: number, next: Project) => void }

/** Makes files of projects, one after the other. What fails or hangs is left out, and told. */
export async function collectFiles<Project>(
  projects: Project[],
  make: (project: Project, packing: Packing) => Promise<ProjectFile[] | null>,
  { signal, onProgress }: Collecting<Project>,
): Promise<{ files: ProjectFile[]; leftOut: LeftOut<Project>[] }> {
  const files: ProjectFile[] = []
  const leftOut: LeftOut<Project>[] = []
  for (const [done, project] of projects.entries()) {
    signal.throwIfAborted()
    onProgress(done, project)
    try {
      const made = await withPatience(signal, (packing) => make(project, packing))
      if (made?.length) files.push(...made)
      else leftOut.push({ project, why: 'empty' })
    } catch (error) {
      signal.throwIfAborted()
      const { code, message } = normalizeBackendError(error)
      const refusal = code === raised ? message : undefined
      leftOut.push({ project, why: error instanceof TookTooLong ? 'slow' : 'failed', refusal })
    }
  }
  return { files, leftOut }
}
