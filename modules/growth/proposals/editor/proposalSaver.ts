import type { proposalFields } from '~/modules/growth/proposals/proposals'
import { updateProposal } from '~/modules/growth/proposals/proposalsData'

type Fields = ReturnType<typeof proposalFields>

export type SavedState = 'saved' | 'saving' | 'failed'

/** How long somebody rests before what they typed is stored, and before a failed try is repeated. */
const [rest, patience] = [800, 5000]

function changedFields(now: Fields, stored: Fields): Partial<Fields> | undefined {
  const names = Object.keys(now) as (keyof Fields)[]
  const changed = names.filter((name) => JSON.stringify(now[name]) !== JSON.stringify(stored[name]))
  return changed.length > 0 ? Object.fromEntries(changed.map((name) => [name, now[name]])) : undefined
}

/** Stores a proposal while it is written, one request after the other, and of each only the columns that changed. */
export function createProposalSaver(id: string, first: Fields, tell: (state: SavedState) => void) {
  let [stored, wanted] = [first, first]
  let running = Promise.resolve()
  let timer: ReturnType<typeof setTimeout> | undefined

  async function store() {
    const [sent, changes] = [wanted, changedFields(wanted, stored)]
    if (!changes) return
    await updateProposal(id, changes)
    stored = sent
    if (!changedFields(wanted, stored)) tell('saved')
  }
  function save(): Promise<void> {
    clearTimeout(timer)
    running = running.catch(() => undefined).then(store)
    running.catch(() => {
      tell('failed')
      timer = setTimeout(() => void save().catch(() => undefined), patience)
    })
    return running
  }
  return {
    save,
    /** Takes what is to be stored, once the person rests. A title that was emptied stays as it was. */
    want(fields: Fields) {
      wanted = fields.title ? fields : { ...fields, title: stored.title }
      if (!changedFields(wanted, stored)) return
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
