/** Browser storage that never throws: without it a value is simply absent. */
export type TextStore = {
  get: (key: string) => string | null
  /** False when the browser refused to keep the value. */
  set: (key: string, value: string) => boolean
  remove: (key: string) => void
  keys: () => string[]
}

export function textStore(storage: () => Storage): TextStore {
  const attempt = <T>(work: (store: Storage) => T, otherwise: T): T => {
    try {
      return work(storage())
    } catch {
      return otherwise
    }
  }
  return {
    get: (key) => attempt((store) => store.getItem(key), null),
    set: (key, value) => attempt((store) => (store.setItem(key, value), true), false),
    remove: (key) => attempt((store) => store.removeItem(key), undefined),
    keys: () => attempt((store) => Array.from({ length: store.length }, (_, index) => store.key(index) ?? ''), []),
  }
}

export const localText = textStore(() => localStorage)
export const tabText = textStore(() => sessionStorage)

/** What a stored JSON text holds; undefined when there is none or it is damaged. */
export function readJson<T>(text: string | null): T | undefined {
  try {
    return text ? (JSON.parse(text) ?? undefined) : undefined
  } catch {
    return undefined
  }
}
