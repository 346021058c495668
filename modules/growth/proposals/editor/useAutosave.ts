import { useMemo, useState } from 'react'
import { proposalFields, type ProposalForm } from '~/modules/growth/proposals/proposals'
import { proposalQueries } from '~/modules/growth/proposals/proposalsData'
import type { SavedState } from '~/modules/growth/services/createFieldSaver'
import { useFieldSaver } from '~/modules/growth/services/useFieldSaver'
import { createProposalSaver } from './proposalSaver'

/** Stores a proposal by itself while somebody writes it. */
export function useAutosave(id: string, form: ProposalForm) {
  const [state, setState] = useState<SavedState>('saved')
  const [saver] = useState(() => createProposalSaver(id, proposalFields(form), setState))
  const fields = useMemo(() => proposalFields(form), [form])
  useFieldSaver(id, saver, fields, proposalQueries)
  return { state, save: saver.save }
}
