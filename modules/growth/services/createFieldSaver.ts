import { changesOf } from '~/shared/records/changesOf'

export type SavedState = 'saved' | 'saving' | 'failed'

/** How long somebody rests before what they typed is stored, and before a failed try is repeated. */
const [rest, patience] = [800, 5000]

type Place<Fields extends object> = {
  /** What is stored already. */
  first: Fields
  store: (changes: Partial<Fields>) => Promise<unknown>
  tell: (state: SavedState) => void
}

/** Stores a record while it is written, one request after the other, and of each only the fields that changed. */
export function createFieldSaver<Fields extends object>({ first, store, tell }: Place<Fields>) {
  let [stored, wanted] = [first, first]
  let running = Promise.resolve()
  let timer: ReturnType<typeof setTimeout> | undefined

  const hasChanged = () => Object.keys(changesOf(wanted, stored)).length > 0
  async function send() {
    const [sent, changes] = [wanted, changesOf(wanted, stored)]
    // Whoever has taken back what they typed has nothing left to store.
    if (!hasChanged()) return tell('saved')
    await store(changes)
    stored = sent
    if (!hasChanged()) tell('saved')
  }
  function save(): Promise<void> {
    clearTimeout(timer)
    running = running.catch(() => undefined).then(send)
    running.catch(() => {
      tell('failed')
      timer = setTimeout(() => void save().catch(() => undefined), patience)
    })
    return running
  }
  return {
    save,
    hasChanged,
    /** What is stored by now. */
    stored: () => stored,
    /** Takes what is to be stored, once the person rests. */
    want(fields: Fields) {
      wanted = fields
      if (!hasChanged()) return
      clearTimeout(timer)
      tell('saving')
      timer = setTimeout(() => void save().catch(() => undefined), rest)
    },
    /** On the way out: stores what is left, and tries no more. */
    async end() {
      await save().catch(() => undefined)
      clearTimeout(timer)
    },
  }
}

export type FieldSaver<Fields extends object> = ReturnType<typeof createFieldSaver<Fields>>
