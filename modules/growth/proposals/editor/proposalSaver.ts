import type { proposalFields } from '~/modules/growth/proposals/proposals'
import { updateProposal } from '~/modules/growth/proposals/proposalsData'
import { createFieldSaver, type SavedState } from '~/modules/growth/services/createFieldSaver'

type Fields = ReturnType<typeof proposalFields>

/** Stores a proposal while it is written. A title that was emptied stays as it was. */
export function createProposalSaver(id: string, first: Fields, tell: (state: SavedState) => void) {
  const saver = createFieldSaver({ first, tell, store: (changes) => updateProposal(id, changes) })
  return {
    ...saver,
    want: (fields: Fields) => saver.want(fields.title ? fields : { ...fields, title: saver.stored().title }),
  }
}
