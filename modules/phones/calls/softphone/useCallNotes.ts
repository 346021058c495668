import { useMutation } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendAddress } from '~/packages/db/backendSettings'
import type { Database } from '~/packages/db/database.types'
import { edgeFunctionHeaders } from '~/packages/db/edgeFunctionHeaders'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { readJson, tabText } from '~/packages/db/textStore'
import { changeRow } from '~/shared/records/changeRow'

type Changes = Database['public']['Tables']['hub_communication_logs']['Update']
const rest = 700

type Noted = { callId: string; notes: string }
const key = 'zorvex:call-notes'
/** What was noted last: the phone shows it again once it is unfolded, and after a reload. */
const readLast = (): Noted => readJson<Noted>(tabText.get(key)) ?? { callId: '', notes: '' }

/** The last words of a page that goes. What answers comes too late for it. */
function sendLast(callId: string, notes: string): void {
  const headers = { ...edgeFunctionHeaders(getOmnarSession()?.omnar_access_token), Prefer: 'return=minimal' }
  const address = `${backendAddress}/rest/v1/hub_communication_logs?id=eq.${callId}`
  const body = JSON.stringify({ callback_notes: notes })
  void fetch(address, { method: 'PATCH', headers, body, keepalive: true }).catch(() => undefined)
}

/** What somebody notes about a call is saved as they go. */
export function useCallNotes(callId: string) {
  const { t } = useTranslation('calls')
  const { mutate } = useMutation({
    mutationFn: (changes: Changes) => changeRow('hub_communication_logs', callId, changes),
    scope: { id: `call ${callId}` },
    retry: 3,
    meta: { failureTitle: t('phone.notNoted', 'Your notes about this call could not be saved') },
  })
  const [notes, setNotes] = useState(() => {
    const last = readLast()
    return last.callId === callId ? last.notes : ''
  })
  const saved = useRef(notes)
  const save = useEffectEvent(() => {
    if (notes === saved.current) return
    saved.current = notes
    tabText.set(key, JSON.stringify({ callId, notes } satisfies Noted))
    mutate({ callback_notes: notes })
  })
  const leave = useEffectEvent(() => {
    if (notes === saved.current) return
    tabText.set(key, JSON.stringify({ callId, notes } satisfies Noted))
    sendLast(callId, notes)
  })
  useEffect(() => {
    const tell = () => leave()
    window.addEventListener('pagehide', tell)
    return () => window.removeEventListener('pagehide', tell)
  }, [])
  useEffect(() => {
    const timer = setTimeout(save, rest)
    return () => clearTimeout(timer)
  }, [notes])
  // Whoever closes the phone has written to the end.
  useEffect(() => () => save(), [])
  return { notes, setNotes, change: (changes: Changes) => mutate(changes) }
}
