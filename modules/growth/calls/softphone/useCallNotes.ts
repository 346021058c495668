import { useMutation } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Database } from '~/packages/db/database.types'
import { changeRow } from '~/shared/records/changeRow'

type Changes = Database['public']['Tables']['hub_communication_logs']['Update']
const rest = 700

/** What was noted last: the phone shows it again once it is unfolded. */
let last = { callId: '', notes: '' }

/** What somebody notes about a call is saved as they go. */
export function useCallNotes(callId: string) {
  const { t } = useTranslation('calls')
  const { mutate } = useMutation({
    mutationFn: (changes: Changes) => changeRow('hub_communication_logs', callId, changes),
    scope: { id: `call ${callId}` },
    retry: 3,
    meta: { failureTitle: t('phone.notNoted', 'Your notes about this call could not be saved') },
  })
  const [notes, setNotes] = useState(() => (last.callId === callId ? last.notes : ''))
  const saved = useRef(notes)
  const save = useEffectEvent(() => {
    if (notes === saved.current) return
    saved.current = notes
    last = { callId, notes }
    mutate({ callback_notes: notes })
  })
  useEffect(() => {
    const timer = setTimeout(save, rest)
    return () => clearTimeout(timer)
  }, [notes])
  // Whoever closes the phone has written to the end.
  useEffect(() => () => save(), [])
  return { notes, setNotes, change: (changes: Changes) => mutate(changes) }
}
