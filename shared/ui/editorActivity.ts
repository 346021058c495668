type Listener = () => void

const listeners = new Set<Listener>()
let running = 0

function change(by: number) {
  running += by
  for (const listener of listeners) listener()
}

/** Shows the turning frame around the window for as long as an editor's assistant works. */
export async function whileEditorIsBusy<Result>(work: Promise<Result>): Promise<Result> {
  change(1)
  try {
    return await work
  } finally {
    change(-1)
  }
}

export const isEditorBusy = () => running > 0

export function watchEditorActivity(listener: Listener) {
  listeners.add(listener)
  return () => listeners.delete(listener)
}
