export type DraftState = 'saving' | 'saved' | 'unsaved'

const untilSaved = 2000

/** Saves what is written two seconds after the last change, one save at a time. What could not be saved stays waiting. */
export function createDraftSaver<Content>(
  save: (content: Content) => Promise<unknown>,
  tell: (state: DraftState, error?: unknown) => void,
) {
  let waiting: { content: Content } | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let queue: Promise<void> = Promise.resolve()
  let isEnded = false

  async function saveOnce() {
    const now = waiting
    if (!now || isEnded) return
    waiting = undefined
    tell('saving')
    try {
      await save(now.content)
    } catch (error) {
      waiting ??= now
      tell('unsaved', error)
      throw error
    }
    if (!waiting) tell('saved')
  }
  /** Saves at once what is not saved yet. */
  const flush = () => {
    clearTimeout(timer)
    queue = queue.catch(() => undefined).then(saveOnce)
    return queue
  }
  return {
    change(content: Content) {
      waiting = { content }
      clearTimeout(timer)
      timer = setTimeout(() => void flush().catch(() => undefined), untilSaved)
    },
    flush,
    /** Saves no more, and waits for what is under way: nothing may come back after it was sent. */
    async end() {
      isEnded = true
      clearTimeout(timer)
      await queue.catch(() => undefined)
    },
    goOn() {
      isEnded = false
    },
  }
}
