/** While a page holds it, no other one takes the recording for lost, or stores it, too. */
export const lockOf = (id: string) => `recording ${id}`

/** Answers how to let it go. */
export function holdRecording(id: string): () => void {
  let release: (() => void) | undefined
  const isReleased = new Promise<void>((resolve) => (release = resolve))
  void navigator.locks?.request(lockOf(id), () => isReleased)
  return () => release?.()
}

/** Whether its page is gone, or has given up. */
export async function isLost(id: string): Promise<boolean> {
  const { held = [], pending = [] } = (await navigator.locks?.query()) ?? {}
  return ![...held, ...pending].some(({ name }) => name === lockOf(id))
}
