export type StrokeLine = {
  /** Begins work once all strokes before it have been sent to where they are drawn. */
  begin: <Done>(work: () => Promise<Done>) => Promise<Done>
  /** The next stroke waits until this one is sent, and steps back until it is one of them. */
  add: (stroke: { sent?: Promise<unknown>; kept: Promise<unknown> }) => void
  /** Does something that is sent and kept in one. */
  take: <Done>(work: () => Promise<Done>) => Promise<Done>
  /** Goes a step back or forward: at once, or after the strokes that were drawn before. */
  step: (act: () => void) => void
}

/**
 * A stroke takes a moment to become a step. Whoever takes a step back right after it means this stroke, and what is drawn next
 * goes on from there.
 */
export function createStrokeLine(): StrokeLine {
  let sent: Promise<unknown> = Promise.resolve()
  let kept: Promise<unknown> | undefined
  const keep = (work: Promise<unknown>) => {
    const all = Promise.allSettled([kept, work]).then(() => {
      if (kept === all) kept = undefined
    })
    kept = all
  }
  const add: StrokeLine['add'] = (stroke) => {
    if (stroke.sent) sent = Promise.allSettled([sent, stroke.sent])
    keep(stroke.kept)
  }
  return {
    begin: (work) => sent.then(work),
    add,
    take(work) {
      const done = sent.then(work)
      add({ sent: done, kept: done })
      return done
    },
    step(act) {
      if (!kept) return act()
      const done = kept.then(act)
      return add({ sent: done, kept: done })
    },
  }
}
