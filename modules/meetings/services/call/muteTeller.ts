/**
 * Tells the backend whether this person's microphone is on, one message at a time. What did not arrive is sent again with the
 * next one; of several changes only the last one counts.
 */
export function createMuteTeller(send: (isMuted: boolean) => Promise<unknown>) {
  let untold: boolean | undefined
  let sending: Promise<void> | undefined
  let changes = 0
  async function sendAll(): Promise<void> {
    while (untold !== undefined) {
      const isMuted = untold
      await send(isMuted)
      if (untold === isMuted) untold = undefined
    }
  }
  const flush = (): Promise<void> => {
    sending ??= sendAll()
      .catch(() => undefined)
      .finally(() => {
        sending = undefined
      })
    return sending
  }
  return {
    tell(isMuted: boolean): void {
      untold = isMuted
      changes++
      void flush()
    },
    flush,
    /** Grows with each change. What the backend answered to an earlier question says nothing about a later one. */
    get changes(): number {
      return changes
    },
    get hasArrived(): boolean {
      return untold === undefined
    },
  }
}
