import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { proposalFields, type ProposalForm } from '~/modules/growth/proposals/proposals'
import { proposalQueries } from '~/modules/growth/proposals/proposalsData'
import { registerSaver } from '~/packages/core/boot/openWork'
import { createProposalSaver, type SavedState } from './proposalSaver'

/** Stores a proposal by itself while somebody writes it. */
export function useAutosave(id: string, form: ProposalForm) {
  const queryClient = useQueryClient()
  const [state, setState] = useState<SavedState>('saved')
  const [saver] = useState(() => createProposalSaver(id, proposalFields(form), setState))
  useEffect(() => saver.want(proposalFields(form)), [saver, form])
  useEffect(() => registerSaver(saver.save), [saver])
  useEffect(() => {
    const leave = () => void (document.hidden && saver.save().catch(() => undefined))
    document.addEventListener('visibilitychange', leave)
    return () => document.removeEventListener('visibilitychange', leave)
  }, [saver])
  useEffect(
    () => () => {
      void saver.end().then(() => {
        for (const name of proposalQueries) void queryClient.invalidateQueries({ queryKey: [name] })
      })
    },
    [saver, queryClient],
  )
  return { state, save: saver.save }
}
