import { useCallback, useState } from 'react'
import { newItem, type ProposalForm, type ProposalItem } from '~/modules/growth/proposals/proposals'

/** A proposal while somebody writes it. */
export function useProposalForm(begin: () => ProposalForm) {
  const [first] = useState(begin)
  const [form, setForm] = useState(first)
  const change = useCallback((part: Partial<ProposalForm>) => setForm((before) => ({ ...before, ...part })), [])
  const changeItems = useCallback(
    (next: (items: ProposalItem[]) => ProposalItem[]) =>
      setForm((before) => ({ ...before, items: next(before.items) })),
    [],
  )
  return { form, first, change, changeItems }
}

export type ProposalControl = ReturnType<typeof useProposalForm>

type Beginning = Pick<ProposalForm, 'type' | 'currency'> & Partial<ProposalForm>

export const newProposalForm = (beginning: Beginning): ProposalForm => ({
  title: '',
  company: null,
  contact: null,
  dealId: null,
  entityId: null,
  templateId: null,
  html: null,
  taxRate: null,
  discount: { type: 'percent', value: null },
  validUntil: null,
  terms: '',
  notes: '',
  items: [newItem()],
  ...beginning,
})
