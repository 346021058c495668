export type ThumbnailRequest = { projectId: string; workspaceId: string; kind: string }

const wanted = 'zorvex:thumbnail-wanted'

/** Asks for a new picture of a project, which a page with a `ThumbnailRegenerationQueue` makes. */
export function wantThumbnail(request: ThumbnailRequest): void {
  window.dispatchEvent(new CustomEvent(wanted, { detail: request }))
}

export function onThumbnailWanted(listener: (request: ThumbnailRequest) => void): () => void {
  const hear = (event: Event) => {
    if (event instanceof CustomEvent && event.detail?.projectId) listener(event.detail)
  }
  window.addEventListener(wanted, hear)
  return () => window.removeEventListener(wanted, hear)
}

const [atOnce, timeLimit] = [2, 30_000]

/** Does some pieces of work at a time, and gives up on those that hang. Each is done once, however often it is asked for. */
export function createThumbnailQueue(make: (request: ThumbnailRequest) => Promise<void>, onEmpty: () => void) {
  const waiting: ThumbnailRequest[] = []
  const seen = new Set<string>()
  let running = 0
  const next = () => {
    const request = running < atOnce ? waiting.shift() : undefined
    if (!request) return
    running++
    let isOver = false
    const finish = (error?: unknown) => {
      if (isOver) return
      isOver = true
      clearTimeout(timer)
      if (error) console.warn('[thumbnail] A picture could not be made:', error)
      running--
      if (running === 0 && waiting.length === 0) onEmpty()
      next()
    }
    const timer = setTimeout(() => finish('it took too long'), timeLimit)
    make(request).then(() => finish(), finish)
    next()
  }
  return {
    add(request: ThumbnailRequest) {
      if (seen.has(request.projectId)) return
      seen.add(request.projectId)
      waiting.push(request)
      next()
    },
    stop: () => void (waiting.length = 0),
  }
}
