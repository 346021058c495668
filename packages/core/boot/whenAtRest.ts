const signs = ['pointermove', 'pointerdown', 'wheel', 'keydown']

/** Does a work that would hold the page up once the person has touched nothing for so long. Gives back how to give it up. */
export function whenAtRest(work: () => void, quiet: number): () => void {
  const watching = new AbortController()
  let last = Date.now()
  const notice = () => (last = Date.now())
  const look = () => {
    const missing = last + quiet - Date.now()
    if (missing > 0) timer = setTimeout(look, missing)
    else {
      watching.abort()
      work()
    }
  }
  let timer = setTimeout(look, quiet)
  for (const sign of signs) addEventListener(sign, notice, { signal: watching.signal, capture: true, passive: true })
  return () => {
    watching.abort()
    clearTimeout(timer)
  }
}
