import type { proposalFields } from '~/modules/growth/proposals/proposals'
import { updateProposal } from '~/modules/growth/proposals/proposalsData'
import { changesOf } from '~/shared/records/changesOf'

type Fields = ReturnType<typeof proposalFields>

export type SavedState = 'saved' | 'saving' | 'failed'

/** How long somebody rests before what they typed is stored, and before a failed try is repeated. */
const [rest, patience] = [800, 5000]

/** Stores a proposal while it is written, one request after the other, and of each only the columns that changed. */
export function createProposalSaver(id: string, first: Fields, tell: (state: SavedState) => void) {
  let [stored, wanted] = [first, first]
  let running = Promise.resolve()
  let timer: ReturnType<typeof setTimeout> | undefined

  const hasChanged = () => Object.keys(changesOf(wanted, stored)).length > 0
  async function store() {
    const [sent, changes] = [wanted, changesOf(wanted, stored)]
    if (!hasChanged()) return
    await updateProposal(id, changes)
    stored = sent
    if (!hasChanged()) tell('saved')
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
