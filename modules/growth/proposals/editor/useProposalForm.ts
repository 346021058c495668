import { useCallback, useState } from 'react'
import { useForm } from '~/shared/records/useForm'
import { newItem, type ProposalForm, type ProposalItem } from '~/modules/growth/proposals/proposals'

/** A proposal while somebody writes it. */
export function useProposalForm(
  begin: () => ProposalForm,
  rules?: (form: ProposalForm) => { title?: string | false; items?: string | false },
) {
  const [first] = useState(begin)
  const { values: form, change, field, check } = useForm(first, rules)
  const changeItems = useCallback(
    (next: (items: ProposalItem[]) => ProposalItem[]) => change(({ items }) => ({ items: next(items) })),
    [change],
  )
  return { form, first, change, changeItems, field, check }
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
